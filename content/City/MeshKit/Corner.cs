namespace City.MeshKit;

/// <summary>
/// One corner of one triangle, before equal corners are joined to vertices. Corners without a normal take it from the faces around them.
/// </summary>
readonly record struct Corner(Vector3 Position, Vector3 Normal, Color32 Color, Surface Surface, Vector2 Uv, int Shape);
