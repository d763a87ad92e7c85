namespace City;

/// A mesh in its levels of detail, each shown up to a distance in metres, and all places where it stands.
sealed record Model(string Name, (MeshData Mesh, float Until)[] Levels, Placement[] Places, string? Material = null, bool HasShadow = true, string? FarMaterial = null, Solid? Solid = null);
