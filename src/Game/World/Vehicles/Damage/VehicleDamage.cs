using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>
/// Dents a vehicle's meshes where it is hit, and passes the hit on to doors, lamps and loose parts nearby. Dents aren't recorded, so
/// players who arrive later don't see them.
/// </summary>
sealed class VehicleDamage
{
    /// <summary>Impulse in newton seconds that counts as one unit of a hit's strength.</summary>
    const float Unit = 10_000;

    /// <summary>Strength in units below which a hit does no damage.</summary>
    const float Least = 0.5f;

    /// <summary>Maximum strength of a hit in units.</summary>
    const float Most = 10;

    /// <summary>Depth in metres of a dent's centre per unit.</summary>
    const float Depth = 0.1f;

    /// <summary>Distance in metres from the player within which vehicles are dented.</summary>
    const float Within = 40;

    /// <summary>Maximum number of dented vehicles. The oldest one is restored first.</summary>
    const int MostDented = 10;

    static readonly List<VehicleDamage> dented = [];

    readonly List<(MeshRenderer Renderer, Mesh Whole)> changed = [];
    Vector3 point;
    float impulse;

    /// <summary>Records a hit. The strength is in newton seconds.</summary>
    public void OnCollision(Vector3 place, float strength)
    {
        var hit = Math.Min(strength / Unit, Most);
        // Only the strongest contact of a frame counts.
        if (hit >= Least && hit > impulse)
            (impulse, point) = (hit, place);
    }

    /// <summary>Applies the hit recorded since the last frame.</summary>
    public void Update(Vehicle vehicle)
    {
        if (impulse == 0)
            return;
        var hit = impulse;
        impulse = 0;
        var setup = vehicle.VehiclePrefabConfig;
        if (setup.meshDeformation && PlayerManager.PlayerTransform is { } player && Vector3.Distance(player.Position, point) < Within)
            Dent(vehicle, hit);
        if (setup.partDamage)
            foreach (var part in setup.detachableParts)
                if (ShareOf(part, setup.damageRadius) is > 0 and var share)
                    part.OnCollision(hit * share);
        if (setup.lightDamage)
            foreach (var lamp in setup.lights)
                if (lamp.Alive() != null && Vector3.Distance(lamp.Transform.Position, point) < setup.lightDamageRadius)
                    lamp.OnCollision(hit);
        if (setup.doorDamage)
            foreach (var door in setup.doors)
                if (ShareOf(door, setup.damageRadius) is > 0 and var share)
                    door.OnCollision(hit * share);
    }

    /// <summary>Restores the original meshes.</summary>
    public void Restore()
    {
        foreach (var (renderer, whole) in changed)
            if (renderer.Alive() != null)
            {
                renderer.Mesh!.Dispose();
                renderer.Mesh = whole;
            }
        changed.Clear();
        dented.Remove(this);
    }

    /// <summary>Returns the share of the hit that reaches a part, which decreases with the distance. 0 or less means none.</summary>
    float ShareOf(BaseBreakableVehiclePart part, float radius)
    {
        if (part.Alive() == null || part.healthyPart?.Get<MeshRenderer>() is not { Mesh: { } mesh } renderer)
            return 0;
        var bounds = mesh.Data.Bounds;
        var place = renderer.Transform.ToLocal(point);
        return 1 - Vector3.Distance(place, Vector3.Clamp(place, bounds.Min, bounds.Max)) / radius;
    }

    void Dent(Vehicle vehicle, float hit)
    {
        var setup = vehicle.VehiclePrefabConfig;
        var inwards = vehicle.Transform.Position + vehicle.Transform.Up * 0.5f - point;
        inwards = inwards.LengthSquared() < 1e-6f ? -Vector3.UnitY : Vector3.Normalize(inwards);
        foreach (var renderer in setup.meshFilters)
            if (renderer.Alive() is { Mesh: { } mesh })
            {
                var place = renderer.Transform.ToLocal(point);
                var bounds = mesh.Data.Bounds;
                if (Vector3.Distance(place, Vector3.Clamp(place, bounds.Min, bounds.Max)) < setup.damageRadius)
                    Push(renderer, place, renderer.Transform.DirectionToLocal(inwards) * hit * Depth * setup.damageMultiplier, setup);
            }
        vehicle.VehicleAppearanceComp.IsDamaged = true;
    }

    void Push(MeshRenderer renderer, Vector3 place, Vector3 push, VehicleMonoConfigHolder setup)
    {
        var whole = WholeOf(renderer).Data.Vertices;
        var data = renderer.Mesh!.Data;
        var moved = false;
        foreach (ref var vertex in data.Vertices.AsSpan())
        {
            var away = Vector3.Distance(vertex.Position, place) / setup.damageRadius;
            if (away >= 1)
                continue;
            // The pattern depends on the position, so that no gaps open between faces.
            var crumple = 0.75f + 0.5f * MathF.Sin(vertex.Position.X * 23 + vertex.Position.Y * 31
                + vertex.Position.Z * 27) * setup.randomizeVertices;
            vertex.Position += push * ((1 - away) * crumple);
            moved = true;
        }
        if (!moved)
            return;
        for (var i = 0; i < whole.Length; i++)
        {
            var way = data.Vertices[i].Position - whole[i].Position;
            if (way.Length() > setup.maximumDamage)
                data.Vertices[i].Position = whole[i].Position + Vector3.Normalize(way) * setup.maximumDamage;
        }
        Shade(data, whole);
        renderer.Mesh.Data = new MeshData { Vertices = data.Vertices, Indices = data.Indices, Parts = data.Parts };
    }

    /// <summary>Returns the original mesh, after giving the renderer a copy of its own.</summary>
    Mesh WholeOf(MeshRenderer renderer)
    {
        foreach (var (known, mesh) in changed)
            if (known == renderer)
                return mesh;
        if (changed.Count == 0)
        {
            if (dented.Count == MostDented)
                dented[0].Restore();
            dented.Add(this);
        }
        var whole = renderer.Mesh!;
        var data = whole.Data;
        renderer.Mesh = new Mesh(new MeshData { Vertices = [.. data.Vertices], Indices = data.Indices, Parts = data.Parts }, whole.Name);
        changed.Add((renderer, whole));
        return whole;
    }

    /// <summary>Recalculates the normals of the moved vertices.</summary>
    static void Shade(MeshData data, Vertex[] whole)
    {
        var normals = new Vector3[whole.Length];
        for (var i = 0; i < data.Indices.Length; i += 3)
        {
            var (a, b, c) = (data.Indices[i], data.Indices[i + 1], data.Indices[i + 2]);
            if (data.Vertices[a].Position == whole[a].Position && data.Vertices[b].Position == whole[b].Position
                && data.Vertices[c].Position == whole[c].Position)
                continue;
            var face = Vector3.Cross(data.Vertices[b].Position - data.Vertices[a].Position,
                data.Vertices[c].Position - data.Vertices[a].Position);
            normals[a] += face;
            normals[b] += face;
            normals[c] += face;
        }
        for (var i = 0; i < normals.Length; i++)
            if (normals[i].LengthSquared() > 1e-12f)
                data.Vertices[i].Normal = Vector3.Normalize(normals[i]);
    }
}
