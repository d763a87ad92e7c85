using Engine.Drawing;

namespace CitySim.Traffic;

/// <summary>
/// Draws indicators, reversing lights and beacons, and at night the glow of headlamps and tail lamps and their light on the road.
/// </summary>
sealed class CarLamps
{
    /// <summary>Seconds for which an indicator is on, and then off.</summary>
    const double Blink = 0.4;

    /// <summary>Seconds for which each beacon of a patrol car is on.</summary>
    const double Beacon = 0.22;

    /// <summary>Distance in metres between the lenses of a beacon.</summary>
    const float LensApart = 0.11f;

    /// <summary>Most headlamp beams that light up the road at the same time.</summary>
    const int MostBeams = 24;

    /// <summary>Distance in metres within which headlamps light up the road.</summary>
    const float BeamsWithin = 60;

    /// <summary>Reach of a headlamp beam in metres.</summary>
    const float Range = 26;

    /// <summary>Opening angle of the beam in degrees.</summary>
    const float Angle = 70;

    /// <summary>Size of the glow around a headlamp.</summary>
    const float HeadGlow = 1.5f;

    /// <summary>Size of the glow around a tail lamp.</summary>
    const float TailGlow = 0.8f;

    /// <summary>Offset from an indicator to the glow, which is in front of the body and a little nearer to the middle.</summary>
    static readonly Vector3 before = new(-0.15f, 0, 0.25f);

    /// <summary>Offset from an indicator to the reversing light.</summary>
    static readonly Vector3 reverse = new(-0.42f, -0.12f, -0.17f);

    static readonly Color32 amber = Color32.Rgb(0xFF9A1F), white = Color32.Rgb(0xFFF0D0),
        red = Color32.Rgb(0xE0301E), blue = Color32.Rgb(0x2F6BFF),
        brightRed = Color32.Rgb(0xFFAB9A), brightBlue = Color32.Rgb(0xA8D0FF);

    readonly MovingCopies lenses, glows;
    readonly SceneObject root;
    readonly List<Lamp> beams = [];
    readonly HashSet<string> dark = [];
    Vector3 eye;
    float reach;
    int used;

    internal CarLamps(MovingCopies lenses, MovingCopies glows)
    {
        (this.lenses, this.glows) = (lenses, glows);
        root = lenses.Object;
    }

    internal void Clear(Vector3 from)
    {
        eye = from;
        reach = lenses.Reach;
        lenses.Clear();
        glows.Clear();
        for (var i = 0; i < beams.Count; i++)
            beams[i].IsEnabled = i < used;
        used = 0;
    }

    internal void Add(CarKind car, in Matrix4x4 place, in CarLook look)
    {
        var distance = Vector3.Distance(eye, place.Translation);
        if (distance > reach)
            return;
        if (car.HeadLamp == default || car.TailLamp == default)
        {
            if (dark.Add(car.Name))
                Log.Warning($"The car '{car.Name}' has no lamps, so it is dark at night.");
            return;
        }
        if (look.Blinker != BlinkerState.None && (Time.Now + look.Seed * 0.13) % (Blink * 2) < Blink)
        {
            var side = look.Blinker == BlinkerState.Right ? 1 : -1;
            lenses.Add(At(place, car.HeadLamp, side, 1, amber));
            lenses.Add(At(place, car.TailLamp, side, 1, amber));
        }
        if (look.HasBeacon && car.Beacon != default)
        {
            var side = Time.Now % (Beacon * 2) < Beacon ? 1 : -1;
            // Three lenses side by side cover the whole lamp.
            for (var part = -1; part <= 1; part++)
                lenses.Add(At(place, car.Beacon + new Vector3(part * LensApart, 0, 0), side, 1.55f, side > 0 ? brightBlue : brightRed));
            glows.Add(At(place, car.Beacon, side, HeadGlow * 1.3f, side > 0 ? blue : red));
        }
        if (look.IsBackwards && look.HasDriver)
            for (var side = -1; side <= 1; side += 2)
                lenses.Add(At(place, car.TailLamp + reverse, side, 1, white));
        if (!look.HasDriver || Graphics.Daylight.Darkness < 0.2f)
            return;
        for (var side = -1; side <= 1; side += 2)
        {
            glows.Add(At(place, car.HeadLamp + before, side, MathF.Max(HeadGlow, distance * Far.FarTraffic.Spread), white));
            glows.Add(At(place, car.TailLamp + before with { Z = -before.Z }, side,
                MathF.Max(look.Brakes ? TailGlow * 1.6f : TailGlow, distance * Far.FarTraffic.Spread), red));
        }
        if (distance < BeamsWithin && used < MostBeams)
            Shine(car, place);
    }

    static MovingCopy At(in Matrix4x4 place, Vector3 lamp, int side, float size, Color32 color)
    {
        var at = Matrix4x4.CreateScale(size);
        at.Translation = lamp with { X = lamp.X * side };
        return new MovingCopy(at * place, color, color);
    }

    void Shine(CarKind car, in Matrix4x4 place)
    {
        if (used == beams.Count)
        {
            var made = new SceneObject("beam", root.Transform).Add<Lamp>();
            (made.Color, made.Range, made.Angle) = (white, Range, Angle);
            beams.Add(made);
        }
        var beam = beams[used++];
        beam.IsEnabled = true;
        beam.Strength = 0.6f * Graphics.Daylight.Darkness;
        beam.Transform.SetPose(Vector3.Transform((car.HeadLamp + before) with { X = 0 }, place),
            Quaternion.CreateFromRotationMatrix(place));
    }
}
