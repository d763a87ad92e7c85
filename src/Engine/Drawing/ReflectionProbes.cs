namespace Engine.Drawing;

/// What glass, paint and wet ground mirror of the city: a few places past which the camera went, with what is seen from there in
/// all directions. One side is drawn every few frames, and all anew when the light has changed.
sealed class ReflectionProbes
{
    internal const int Count = 8, Sides = 6, Size = 64;

    const int FramesPerSide = 3;

    /// Metres between two places, and over which one gives way to the next.
    const float Apart = 28, Blend = 14;

    /// Metres above the street, at least.
    const float Lowest = 2.2f;

    /// Seconds in which the first picture takes the place of the sky.
    const float FadeIn = 1.5f;

    /// The order in which cards keep them.
    static readonly (Vector3 Forward, Vector3 Up)[] sides =
    [
        (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, -Vector3.UnitZ), (-Vector3.UnitY, Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY),
    ];

    struct Place
    {
        internal Vector3 Center;
        internal int NextSide;
        internal bool IsUsed, IsReady;
        internal Daylight Light;
    }

    readonly Place[] places = new Place[Count];
    RenderTarget? target;
    Camera? camera;
    MapFromAbove? city;
    float strength;
    int wait;

    /// The camera for the side that is due, if one is and there is time for it.
    internal Camera? Next(FramePacket packet, Vector3 eye, bool hasTime)
    {
        packet.Probes = default;
        packet.ProbeSide = -1;
        // Somewhere else nothing holds that was seen here.
        if (!packet.Quality.Probes || city != Graphics.FromAbove)
        {
            city = Graphics.FromAbove;
            Array.Clear(places);
            strength = 0;
            return null;
        }
        var first = Nearest(eye, except: -1, ready: true);
        if (first >= 0)
        {
            strength = MathF.Min(strength + Time.Delta / FadeIn, 1);
            var second = Nearest(eye, first, ready: true);
            var share = second < 0 ? 0 : MathF.Max(1 - (Distance(second, eye) - Distance(first, eye)) / Blend, 0) / 2;
            packet.Probes = new Vector4(first, Math.Max(second, 0), share, strength * Graphics.MirroredCity);
        }
        if (++wait < FramesPerSide || !hasTime)
            return null;
        wait = 0;
        return Film(packet, Due(eye));
    }

    /// Where one is, or the place that is farthest away comes here.
    int Due(Vector3 eye)
    {
        var nearest = Nearest(eye, except: -1, ready: false);
        if (nearest >= 0 && Distance(nearest, eye) < Apart)
            return nearest;
        var farthest = 0;
        for (var i = 0; i < Count; i++)
            if (!places[i].IsUsed || places[farthest].IsUsed && Distance(i, eye) > Distance(farthest, eye))
                farthest = i;
        places[farthest] = new Place { Center = eye with { Y = MathF.Max(eye.Y, Lowest) }, IsUsed = true };
        return farthest;
    }

    Camera? Film(FramePacket packet, int index)
    {
        ref var place = ref places[index];
        if (place.NextSide == 0)
        {
            if (place.IsReady && IsAlike(place.Light, Graphics.Daylight))
                return null;
            place.Light = Graphics.Daylight;
        }
        if (camera.Alive() == null)
        {
            var holder = new SceneObject("Reflections") { IsActive = false };
            camera = holder.Add<Camera>();
            camera.FieldOfView = 90;
            camera.Far = 600;
            camera.Coarseness = 3;
            camera.LooksElsewhere = true;
            camera.Target = target ??= new RenderTarget(Size, Size, "reflections");
        }
        var (forward, up) = sides[place.NextSide];
        camera!.Transform.SetPose(place.Center, Angles.Looking(forward, up));
        packet.ProbeSide = index * Sides + place.NextSide;
        place.NextSide = (place.NextSide + 1) % Sides;
        place.IsReady |= place.NextSide == 0;
        return camera;
    }

    int Nearest(Vector3 eye, int except, bool ready)
    {
        var nearest = -1;
        for (var i = 0; i < Count; i++)
            if (i != except && places[i].IsUsed && (places[i].IsReady || !ready)
                && (nearest < 0 || Distance(i, eye) < Distance(nearest, eye)))
                nearest = i;
        return nearest;
    }

    float Distance(int place, Vector3 eye) => Vector3.Distance(places[place].Center, eye);

    static bool IsAlike(in Daylight a, in Daylight b) => Vector3.Dot(a.SunDirection, b.SunDirection) > 0.9985f
        && MathF.Abs(a.Darkness - b.Darkness) < 0.04f && MathF.Abs(a.Overcast - b.Overcast) < 0.1f
        && MathF.Abs(a.LitWindows - b.LitWindows) < 0.08f && MathF.Abs(a.DarkShops - b.DarkShops) < 0.3f;
}
