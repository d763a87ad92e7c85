using CitySim.Core;
using Engine.Drawing;

namespace CitySim.Traffic.Far;

/// Draws them: by day each as its coarsest body, by night as two points of light.
public sealed class FarTraffic
{
    /// Metres to which one sees a body and a lamp.
    const float BodiesEnd = 1500, LampsEnd = 4000;

    /// How wide a point of light is at least, for each metre that it is away: or nothing would be left of it.
    internal const float Spread = 0.014f;

    /// From here on all cars have their lamps on, and of their bodies nothing is left.
    const float Dusk = 0.2f, Night = 0.7f;

    /// Who looks down so steeply sees the lamps at both ends.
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

    /// A new one, which is nowhere yet.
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
        // Simulated cars end there, however far one can see.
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
