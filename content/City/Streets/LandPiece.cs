namespace City.Streets;

/// <summary>A rectangle of land in one colour.</summary>
readonly record struct LandPiece(Vector2 From, Vector2 To, int Color);
