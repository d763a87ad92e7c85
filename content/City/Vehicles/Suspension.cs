namespace City.Vehicles;

/// <summary>What moves with the wheels of a two-wheeler: the lower half of its fork, and the arm that carries the rear wheel and turns
/// where the frame holds it. Both are drawn where they are at rest.</summary>
sealed record Suspension(Action<Shaper, Detail> Slider, Action<Shaper, Detail> Arm, Vector3 Pivot)
{
    /// <summary>Where the spring hangs and stands, in the middle.</summary>
    internal required Vector3 SpringTop, SpringFoot;

    /// <summary>Metres from the middle to one of two springs.</summary>
    internal required float SpringAside;

    /// <summary>Degrees by which the spring's mesh is turned down to its foot.</summary>
    internal float SpringTurn => MathF.Atan2(SpringTop.Y - SpringFoot.Y, SpringFoot.Z - SpringTop.Z) * Angles.ToDegrees;

    /// <summary>All of it, in the bike's own places.</summary>
    internal void Draw(Shaper shaper, Detail detail)
    {
        Slider(shaper, detail);
        Arm(shaper, detail);
        var place = shaper.Place;
        shaper.Place = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(new Vector3(SpringTurn, 0, 0))) * Matrix4x4.CreateTranslation(SpringTop) * place;
        DrawSpring(shaper, detail);
        shaper.Place = place;
    }

    /// <summary>As seen from its pivot.</summary>
    internal void DrawArm(Shaper shaper)
    {
        var place = shaper.Place;
        shaper.Place = Matrix4x4.CreateTranslation(-Pivot) * place;
        Arm(shaper, Detail.Near);
        shaper.Place = place;
    }

    /// <summary>Along z.</summary>
    internal void DrawSpring(Shaper shaper, Detail detail)
    {
        var length = Vector3.Distance(SpringTop, SpringFoot);
        foreach (var x in new[] { -SpringAside, SpringAside })
            shaper.With(Paints.Marigold, SurfaceKind.Metal).Tube(detail == Detail.Near ? 6 : 3, 0.022f, 0.022f, new Vector3(x, 0, 0), new Vector3(x, 0, length));
    }
}
