namespace City.Vehicles;

/// <summary>
/// The parts that move with the wheels of a two-wheeler: the lower half of its fork, and the arm of the rear wheel, which turns around a
/// pivot in the frame. Both are drawn in their position at rest.
/// </summary>
sealed record Suspension(Action<Shaper, Detail> Slider, Action<Shaper, Detail> Arm, Vector3 Pivot)
{
    /// <summary>Upper and lower end of the spring, in the middle plane.</summary>
    internal required Vector3 SpringTop, SpringFoot;

    /// <summary>Distance in metres from the middle to each of the two springs.</summary>
    internal required float SpringAside;

    /// <summary>Angle in degrees by which the spring's mesh is turned down to its lower end.</summary>
    internal float SpringTurn => MathF.Atan2(SpringTop.Y - SpringFoot.Y, SpringFoot.Z - SpringTop.Z) * Angles.ToDegrees;

    /// <summary>Draws all parts in the space of the two-wheeler.</summary>
    internal void Draw(Shaper shaper, Detail detail)
    {
        Slider(shaper, detail);
        Arm(shaper, detail);
        var place = shaper.Place;
        shaper.Place = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(new Vector3(SpringTurn, 0, 0)))
            * Matrix4x4.CreateTranslation(SpringTop) * place;
        DrawSpring(shaper, detail);
        shaper.Place = place;
    }

    /// <summary>Draws the arm relative to its pivot.</summary>
    internal void DrawArm(Shaper shaper)
    {
        var place = shaper.Place;
        shaper.Place = Matrix4x4.CreateTranslation(-Pivot) * place;
        Arm(shaper, Detail.Near);
        shaper.Place = place;
    }

    /// <summary>Draws the springs along z.</summary>
    internal void DrawSpring(Shaper shaper, Detail detail)
    {
        var length = Vector3.Distance(SpringTop, SpringFoot);
        foreach (var x in new[] { -SpringAside, SpringAside })
            shaper.With(Paints.Marigold, SurfaceKind.Metal)
                .Tube(detail == Detail.Near ? 6 : 3, 0.022f, 0.022f, new Vector3(x, 0, 0), new Vector3(x, 0, length));
    }
}
