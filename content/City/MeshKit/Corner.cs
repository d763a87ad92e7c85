namespace City.MeshKit;

/// One corner of one triangle, before corners are joined to vertices. Without a normal it gets one from the faces around it.
readonly record struct Corner(Vector3 Position, Vector3 Normal, Color32 Color, Surface Surface, Vector2 Uv, int Shape);
