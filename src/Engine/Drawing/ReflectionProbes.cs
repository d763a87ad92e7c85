namespace Engine.Drawing;

/// <summary>
/// Records the city's reflections for glass, paint and wet ground: a few cube maps along the camera's way. Each frame draws a quarter of
/// one side. A cube map is drawn again when the light has changed.
/// </summary>
sealed class ReflectionProbes
{
    internal const int Count = 8, Sides = 6, Quarters = 4, Size = 64;

    /// <summary>Metres between two cube maps.</summary>
    const float Apart = 28;

    /// <summary>Difference in distance, in metres, over which one cube map fades into the next.</summary>
    const float Blend = 14;

    /// <summary>Least height in metres of a cube map above the street.</summary>
    const float Lowest = 2.2f;

    /// <summary>Seconds over which the first cube map replaces the reflection of the sky.</summary>
    const float FadeIn = 1.5f;

    /// <summary>Angle of view in degrees for a quarter of a side, which is half as wide as the whole side with its 90 degrees.</summary>
    static readonly float quarterView = 2 * MathF.Atan(0.5f) / Angles.ToRadians;

    /// <summary>The cube map's sides, in the order of graphics cards.</summary>
    static readonly (Vector3 Forward, Vector3 Up)[] sides =
    [
        (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, -Vector3.UnitZ), (-Vector3.UnitY, Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY),
    ];

    struct Place
    {
        internal Vector3 Center;
        internal int NextQuarter;
        internal bool IsUsed, IsReady;
        internal Daylight Light;
    }

    readonly Place[] places = new Place[Count];
    RenderTarget? target;
    Camera? camera;
    MapFromAbove? city;
    float strength;
    bool isSideComplete;

    /// <summary>
    /// Returns the camera for the next quarter of a cube map's side. Null if none is due or <paramref name="hasTime"/> is false.
    /// </summary>
    internal Camera? Next(FramePacket packet, Vector3 eye, bool hasTime)
    {
        packet.Probes = default;
        packet.ProbeQuarter = -1;
        // Another city or scene makes the recorded reflections invalid.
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
        // After each complete side, the graphics card needs a frame to copy it into the cube map.
        if (hasTime && !isSideComplete)
            return Film(packet, Due(eye));
        isSideComplete = false;
        return null;
    }

    /// <summary>Returns the cube map for the camera's position. If none is near, the farthest one is moved there.</summary>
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
        if (place.NextQuarter == 0)
        {
            if (place.IsReady && IsAlike(place.Light, Graphics.Daylight))
                return null;
            place.Light = Graphics.Daylight;
        }
        if (camera.Alive() == null)
        {
            var holder = new SceneObject("Reflections") { IsActive = false };
            camera = holder.Add<Camera>();
            camera.FieldOfView = quarterView;
            camera.Far = 500;
            camera.Coarseness = 6;
            camera.Smallest = 8f / Size;
            camera.LooksElsewhere = true;
            camera.Target = target ??= new RenderTarget(Size / 2, Size / 2, "reflections");
        }
        var (side, quarter) = Math.DivRem(place.NextQuarter, Quarters);
        var (forward, up) = sides[side];
        camera!.Transform.SetPose(place.Center, Angles.Looking(forward, up));
        camera.Shift = new Vector2(quarter % 2 == 0 ? 1 : -1, quarter < 2 ? -1 : 1);
        packet.ProbeQuarter = index * Sides * Quarters + place.NextQuarter;
        place.NextQuarter = (place.NextQuarter + 1) % (Sides * Quarters);
        isSideComplete = place.NextQuarter % Quarters == 0;
        place.IsReady |= place.NextQuarter == 0;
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
