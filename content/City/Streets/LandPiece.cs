namespace City.Streets;

/// Ground of one colour, from corner to corner.
readonly record struct LandPiece(Vector2 From, Vector2 To, int Color);
