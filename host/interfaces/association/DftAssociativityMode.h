#pragma once

/// What happens to an annotation's associativity when it is moved. Only the default is supported.
enum DftAssociativityMode : int { DftAssociativityDefault = 0 };
