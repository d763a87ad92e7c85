namespace City;

/// <summary>
/// A mesh with its levels of detail, each shown up to a distance in metres, and all places where it stands. <c>Effect</c> is the address of
/// a template that is placed there for parts that move or are more than a mesh, in the nearest <c>EffectLevels</c> levels. <c>Solids</c>,
/// if given, replace <c>Solid</c> as colliders, and <c>Surface</c> is the tag of their material. Places in <c>Vehicles</c> have the
/// vehicle's number, so that the game can hide that copy.
/// </summary>
sealed record Model(string Name, (MeshData Mesh, float Until)[] Levels, Placement[] Places, string? Material = null, bool HasShadow = true,
    string? FarMaterial = null, Solid? Solid = null, string? Effect = null, int EffectLevels = int.MaxValue,
    Solid[]? Solids = null, string? Surface = null, (Placement Place, int Number)[]? Vehicles = null);
