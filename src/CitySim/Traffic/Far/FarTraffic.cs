using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// <summary>Draws distant cars: as simple bodies by day and as points of light at night.</summary>
public sealed class FarTraffic
{
    /// <summary>Distance in metres up to which bodies are drawn.</summary>
    const float BodiesEnd = 1500;

    /// <summary>Distance in metres up to which lamps are drawn.</summary>
    const float LampsEnd = 4000;

    /// <summary>Least size of a point of light per metre of distance, so that it never gets too small to see.</summary>
    internal const float Spread = 0.014f;

    /// <summary>Darkness from which cars have their lamps on.</summary>
    const float Dusk = 0.2f;

    /// <summary>Darkness from which only the lamps of distant cars are drawn, not their bodies.</summary>
    const float Night = 0.7f;

    /// <summary>Sine of the downward angle from which the camera sees the lamps at both ends of a car.</summary>
    const float FromAbove = 0.6f;

    static readonly Color32 white = Color32.Rgb(0xFFF0D0), red = Color32.Rgb(0xE0301E);

    readonly CarKind[] kinds;
    readonly MovingCopies[] bodies;
    readonly MovingCopies lamps;
    readonly float nearEnd;
    readonly float weights;
    Vector3 eye;
    float near, darkness;

    public FarTraffic(CarCatalogue catalogue)
    {
        kinds = [.. catalogue.Kinds.Where(static kind => kind is { Weight: > 0, Levels.Length: > 0, Paints.Length: > 0 })];
        weights = kinds.Sum(static kind => kind.Weight);
        nearEnd = kinds.Length == 0 ? 0 : kinds.Min(static kind => kind.Levels[^1].Until);
        Root = new SceneObject("Far cars");
        bodies = [.. kinds.Select(kind => Add(kind.Levels[^1] with { Until = BodiesEnd }))];
        lamps = catalogue.Glow.Length == 0 ? Add() : Add(catalogue.Glow[^1] with { Until = LampsEnd });
    }

    public SceneObject Root { get; }

    /// <summary>Returns a car of a random kind that still needs a place.</summary>
    public FarCar Make(Random random)
    {
        var left = random.NextSingle() * weights;
        var kind = 0;
        while (kind < kinds.Length - 1 && (left -= kinds[kind].Weight) > 0)
            kind++;
        return new FarCar(0, 0, kind, kinds.Length == 0 ? default : kinds[kind].Paints[random.Next(kinds[kind].Paints.Length)]);
    }

    public void Clear()
    {
        foreach (var copies in bodies)
            copies.Clear();
        lamps.Clear();
        eye = Camera.Main?.Transform.Position ?? default;
        // Simulated cars are drawn up to this distance, so distant ones begin there.
        near = MathF.Min(nearEnd / (Camera.Main?.DistanceScale ?? 1), PoolEntitySystem.Sight);
        darkness = Graphics.Daylight.Darkness;
    }

    public void Add(in FarCar car, in SpawnPlace place)
    {
        var way = eye - place.Position;
        var distance = way.Length();
        if (distance < near || kinds.Length == 0)
            return;
        if (darkness < Night && distance < BodiesEnd)
        {
            var body = Matrix4x4.CreateRotationY(MathF.Atan2(place.Direction.X, place.Direction.Z));
            body.Translation = place.Position;
            bodies[car.Kind].Add(new MovingCopy(body, car.Paint, new Color32(140, 140, 140)));
        }
        if (darkness < Dusk)
            return;
        var facing = Vector3.Dot(way, place.Direction) / distance;
        var isAbove = way.Y > distance * FromAbove;
        if (facing > 0 || isAbove)
            Shine(place, 2, white, distance);
        if (facing <= 0 || isAbove)
            Shine(place, -2, red, distance);
    }

    void Shine(in SpawnPlace place, float ahead, Color32 color, float distance)
    {
        var at = Matrix4x4.CreateScale(distance * Spread);
        at.Translation = place.Position + place.Direction * ahead + new Vector3(0, 0.8f, 0);
        lamps.Add(new MovingCopy(at, color, color));
    }

    MovingCopies Add(params MeshLevel[] levels)
    {
        var copies = new SceneObject("copies", Root.Transform).Add<MovingCopies>();
        copies.Levels = levels;
        copies.Shadows = ShadowMode.None;
        return copies;
    }
}
