using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// Dents where a vehicle is hit, the same for all who saw it. Who comes later sees none, since no record keeps them. The hit goes on to doors, lamps and loose parts nearby, whose strength the
/// server keeps.
sealed class VehicleDamage
{
    /// Newton seconds in one unit of a hit, below how many nothing happens, and the most that counts.
    const float Unit = 10_000, Least = 0.5f, Most = 10;

    /// Metres that the middle of a dent gives way to one unit.
    const float Depth = 0.1f;

    /// Metres from the player within which vehicles get dents of their own, and how many may have them.
    const float Within = 40;
    const int MostDented = 10;

    static readonly List<VehicleDamage> dented = [];

    readonly List<(MeshRenderer Renderer, Mesh Whole)> changed = [];
    Vector3 point;
    float impulse;

    /// Newton seconds.
    public void OnCollision(Vector3 place, float strength)
    {
        var hit = Math.Min(strength / Unit, Most);
        // Of all that touches in a frame the hardest counts.
        if (hit >= Least && hit > impulse)
            (impulse, point) = (hit, place);
    }

    /// Once a frame: what was hit since the last one.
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

    /// As it left the works.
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

    /// How much of the hit reaches a part: less the farther off it is.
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
            // Sheet metal crumples: the same at the same place, so that no seam opens.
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

    /// The mesh as it was, after giving the renderer one of its own.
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

    /// New normals for what has moved.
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
