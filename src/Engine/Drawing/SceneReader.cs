/*
 * Rebuilds a frame packet from the running scene, so that the drawer can work from copies. Read is
 * the entry: it sets the quality and look, then sends a probe's camera, if one is due, and the
 * running cameras through ReadView one after another. ReadView gathers instances and draws in one
 * shared list, sorts it, writes it to the packet and adds a view with its constants. The fields
 * for eye, scale, occlusion and instanced draws describe the view being read, so views can't be
 * read in parallel or nested. Shadows, lamps, ripples and extra passes are read only for the
 * window's camera.
 */
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>Copies what the cameras see into a frame packet.</summary>
sealed class SceneReader
{
    /// <summary>Distance in metres beyond which wet streets mirror no lamps.</summary>
    const float GleamEnd = 110;

    /// <summary>Density of the haze in a closed room: that of a clear night.</summary>
    const float CleanAir = 0.001f;

    static readonly PictureLook neutral = new();

    /// <summary>
    /// Draws of the view or pass being read. ReadView and ReadPass both clear it, so its content
    /// must be in the packet before the next one starts.
    /// </summary>
    readonly DrawList seen = new();
    /// <summary>
    /// Kept apart because cameras that look elsewhere also draw the copies in ofMain. These must
    /// survive while other views are read.
    /// </summary>
    readonly InstancedDraws ofMain = new(), ofOthers = new();
    InstancedDraws instanced = new();
    readonly ReflectionProbes probes = new();
    readonly QualityChange quality = new();
    readonly SunShadow shadow = new();
    readonly LampShadows lampShadows = new();
    readonly Horizon horizon = new();
    /// <summary>
    /// The horizon while the window's camera is read, otherwise null. Null means that nothing but
    /// the frustum and the size hides a box.
    /// </summary>
    Horizon? hiding;
    readonly QuadWriter quads = new();
    readonly List<Camera> cameras = [];
    readonly RendererLists renderers = new();
    FramePacket packet = new();
    /// <summary>
    /// Kept after Read has ended, together with the horizon, so that Sees can answer between
    /// frames.
    /// </summary>
    Frustum mainFrustum;
    bool hasMain;
    /// <summary>
    /// Both belong to the current camera. The first multiplies distances before a level of detail
    /// is chosen; the second is the least ratio of size to distance that is still drawn, with 0 for
    /// no limit.
    /// </summary>
    float distanceScale, smallest;
    Vector3 eye;
    bool isGleaming;

    /// <summary>
    /// Materials that wait for the next packet. Read hands them over and empties the list, so each
    /// entry is passed on once.
    /// </summary>
    internal List<Material> Prepared { get; } = [];

    internal void Read(FramePacket into)
    {
        packet = into;
        packet.Clear();
        packet.ScreenSize = Graphics.ScreenSize;
        packet.Backdrop = Graphics.Backdrop;
        packet.BackdropBlur = Graphics.BackdropBlur;
        packet.ComingQuality = Graphics.Quality;
        // The quality in use can lag behind the one that is asked for. The shadow size passed here
        // is that of the last finished map, since this frame's shadow is read later.
        packet.Quality = quality.Next(Graphics.Quality, Graphics.Counters, shadow.Size, Time.UnscaledNow);
        // The look starts from neutral and then approaches the layers by their weights, so the
        // order of Graphics.Looks matters.
        packet.Look.Approach(neutral, 1);
        foreach (var layer in Graphics.Looks)
            packet.Look.Approach(layer.Look, layer.Weight);
        packet.FromAbove = Graphics.FromAbove?.Texture;
        packet.Poses = Graphics.Poses;
        Graphics.FromAbove?.Update(Graphics.Daylight.SunDirection);
        // Works on a copy, because handlers of BeginRendering may start or stop cameras, and
        // changing a list during foreach throws.
        cameras.AddRange(Camera.Running);
        var main = FindMain();
        hasMain = main != null;
        // Probes are only given time once the quality change is over and the finished shadow map
        // has the size that this quality wants.
        var isSettled = packet.Quality == Graphics.Quality && shadow.Size == packet.Quality.ShadowMapSize;
        if (main != null && probes.Next(packet, main.Transform.Position, hasTime: isSettled) is { } probe)
            ReadView(probe, isMain: false);
        // A handler of a camera read earlier may have stopped this one, hence the second look at
        // IsRunning.
        foreach (var camera in cameras)
            if (camera.IsRunning)
                ReadView(camera, ReferenceEquals(camera, main));
        cameras.Clear();
        packet.Copy(Graphics.Interface);
        packet.Prepared.AddRange(Prepared);
        Prepared.Clear();
        packet.Writes = TextureWrites.Exchange(packet.Writes);
    }

    /// <summary>Returns whether the window's camera saw this box in the last frame.</summary>
    internal bool Sees(in Bounds box) => hasMain && mainFrustum.Sees(box) && horizon.Sees(box);

    /// <summary>Adds many copies of one part of a mesh. Called from Camera.BeginRendering.</summary>
    internal void Draw(Mesh mesh, int part, Material material, ReadOnlySpan<Matrix4x4> places, PropertyValues? values, bool castsShadow)
    {
        // A material without instancing or a part that the mesh lacks is ignored silently. The
        // property values are copied into the current packet, so their range is valid for this
        // frame only.
        if (material.Instancing && part < mesh.Data.Parts.Length)
            instanced.Add(mesh, part, material, values == null ? default : packet.Copy(values), castsShadow, places);
    }

    /// <summary>
    /// The first running camera without a target draws to the window. If there is none, Sees
    /// returns false and the packet gets no shadows, lamps or passes from this frame's views.
    /// </summary>
    Camera? FindMain()
    {
        foreach (var camera in cameras)
            if (camera.Target == null)
                return camera;
        return null;
    }

    void ReadView(Camera camera, bool isMain)
    {
        seen.Clear();
        // The field directs calls of Draw made by the handlers below into this view's own list.
        var drawn = instanced = isMain ? ofMain : ofOthers;
        drawn.Clear();
        eye = camera.Transform.Position;
        distanceScale = camera.DistanceScale;
        smallest = camera.Smallest;
        // Levels are set before the handlers run, so these already find the levels of this frame.
        // Only the window's camera sets them; other cameras pick theirs in FindVisible without
        // changing the groups.
        if (isMain)
            ShowLevels();
        camera.RaiseBeginRendering();
        // Read again in case a handler has moved the camera. All that follows must use the final
        // position.
        eye = camera.Transform.Position;
        if (isMain)
        {
            // The order counts. The sun's shadow needs the copies that the handlers have just
            // added, and ReadLamps leaves out lamps that the lamp shadows have taken.
            shadow.Read(packet, camera, instanced);
            lampShadows.Read(packet, eye);
            ReadLamps(camera);
            ShallowWater.Read(packet.Ripples, eye);
        }

        var viewProjection = camera.View * camera.Projection;
        var frustum = Frustum.From(viewProjection);
        hiding = null;
        if (isMain)
        {
            horizon.Look(Graphics.FromAbove, camera);
            hiding = horizon;
            mainFrustum = frustum;
            packet.Depths = new Vector2(camera.Near, camera.Far);
        }
        // A covered camera gets an empty mask. It then draws no renderers, placements, moving
        // copies or quads, but its view is still added.
        var layers = camera.IsCovered ? 0 : camera.CullingMask;
        // True only for the window's camera, for which hiding is set. The code that draws gleams
        // relies on this when it uses hiding without a null check.
        isGleaming = isMain && (camera.Light ?? Graphics.Daylight) is { Darkness: > 0, Wetness: > 0, Snow: < 1 };
        renderers.FindVisible(eye, distanceScale);
        foreach (var list in renderers)
            foreach (var renderer in list)
                if (camera.LooksElsewhere || !renderer.IsOutOfSight)
                    ReadRenderer(renderer, layers, frustum);
        foreach (var placements in Placements.Running)
            if ((layers & 1 << placements.Object.Layer) != 0 && placements.Shadows != ShadowMode.Only)
                ReadPlacements(placements, frustum);
        foreach (var copies in MovingCopies.Running)
            if ((layers & 1 << copies.Object.Layer) != 0 && copies.Shadows != ShadowMode.Only && copies.Levels.Length > 0)
                ReadCopies(copies, frustum);

        foreach (ref readonly var draw in CollectionsMarshal.AsSpan(drawn.All))
            ReadInstanced(drawn, draw, draw.Values, frustum);
        // This camera also needs the copies that features have drawn for the window's camera. Their own property values are no longer
        // available, so they are drawn without them.
        if (camera.LooksElsewhere)
            foreach (ref readonly var draw in CollectionsMarshal.AsSpan(ofMain.All))
                ReadInstanced(ofMain, draw, default, frustum);
        quads.Begin(packet.Quads, camera);
        foreach (var source in QuadSource.Running)
            if ((layers & 1 << source.Object.Layer) != 0)
                ReadQuads(source, frustum);

        // The list must be sorted and written before the passes are read, because ReadPass clears
        // it. The passes of this view are those added to the packet after firstPass.
        seen.Sort();
        var (solid, seenThrough) = seen.Write(packet, 0, seen.Count);
        var firstPass = packet.Passes.Count;
        if (isMain)
            foreach (var pass in Graphics.Passes)
                if (pass.IsEnabled)
                    ReadPass(pass, frustum);
        packet.Views.Add(new View
        {
            Constants = Describe(camera, viewProjection),
            Target = camera.Target,
            Clear = camera.Clear,
            Background = new Vector4(camera.Background.R, camera.Background.G, camera.Background.B, camera.Background.A) / 255,
            Solid = solid,
            SeenThrough = seenThrough,
            Passes = firstPass..packet.Passes.Count,
        });
    }

    void ShowLevels()
    {
        // Counts by index, since foreach would throw if Show changed the list. A group beyond its
        // last level gets a level equal to its count.
        for (var i = 0; i < LevelGroup.Running.Count; i++)
        {
            var group = LevelGroup.Running[i];
            group.Show(group.LevelAt(Vector3.Distance(eye, group.Transform.Position) * distanceScale));
        }
    }

    void ReadRenderer(MeshRenderer renderer, int mask, in Frustum frustum)
    {
        if (renderer.Shadows == ShadowMode.Only || (mask & 1 << renderer.Object.Layer) == 0)
            return;
        if (!IsInSight(renderer, frustum))
            return;
        var mesh = renderer.Mesh!;
        var bounds = renderer.WorldBounds;
        // Measures to the nearest point of the box, not its middle: with the eye at x = 0 and a
        // box from 2 to 6, the distance is 2. Inside the box it is 0.
        var distance = Vector3.Distance(eye, Vector3.Clamp(eye, bounds.Min, bounds.Max));
        var instance = seen.Add(packet.Pack(renderer));
        var values = renderer.Values == null ? default : packet.Copy(renderer.Values);
        for (var part = 0; part < mesh.Data.Parts.Length; part++)
            seen.Draw(mesh, part, renderer.MaterialOf(part).Look, values, distance, instance);
        if (renderer.Outline == null)
            return;
        // The outline draws the same instance a second time, with the outline's values in place of
        // the renderer's own.
        values = packet.Copy(renderer.Outline);
        for (var part = 0; part < mesh.Data.Parts.Length; part++)
            seen.Draw(mesh, part, Material.Outline, values, distance, instance);
    }

    bool IsInSight(MeshRenderer renderer, in Frustum frustum)
    {
        var box = renderer.WorldBounds;
        // Either box is enough to be visible, so a pose that leaves WorldBounds isn't cut off. The
        // size is judged by WorldBounds alone.
        return IsLargeEnough(box) && (IsVisible(box, frustum) || renderer.PosedBounds is { } posed && IsVisible(posed, frustum));
    }

    bool IsInSight(in Bounds box, in Frustum frustum) => IsVisible(box, frustum) && IsLargeEnough(box);

    /// <summary>
    /// Comparing with false lets a null horizon count as visible.
    /// </summary>
    bool IsVisible(in Bounds box, in Frustum frustum) => frustum.Sees(box) && hiding?.Sees(box) != false;

    /// <summary>
    /// Compares squares to avoid a root. If smallest is 0.01, a box with a diagonal of 1 m
    /// disappears at about 100 m.
    /// </summary>
    bool IsLargeEnough(in Bounds box) =>
        smallest == 0 || box.Size.LengthSquared() > smallest * smallest * Vector3.DistanceSquared(eye, box.Center);

    void ReadPlacements(Placements placements, in Frustum frustum)
    {
        var levels = placements.Levels.AsSpan();
        var bounds = placements.Measure();
        for (var i = 0; i < bounds.Length; i++)
        {
            ref readonly var placement = ref placements[i];
            var distance = Vector3.Distance(eye, placement.Position);
            // Without levels this returns 0, which equals the length, so the placement is skipped.
            var level = LevelAt(distance, levels);
            if (level == levels.Length)
                continue;
            if (IsInSight(bounds[i], frustum))
                Draw(levels[level], placements.Material, packet.Pack(placement), distance);
            // Leaves out the tests of frustum and size, because a lamp above the picture can still
            // be mirrored in it. Only the horizon may hide it.
            if (isGleaming && distance < GleamEnd && placements.Material.IsHalo && hiding!.Sees(bounds[i]))
                DrawGleam(packet.Pack(placement));
        }
    }

    void ReadCopies(MovingCopies copies, in Frustum frustum)
    {
        // The caller has checked that there is a level. The bounds of the first one stand for all
        // of them.
        var levels = copies.Levels.AsSpan();
        var own = levels[0].Mesh.Data.Bounds;
        // LevelAt multiplies by distanceScale again, so copies nearer than Closest get the level
        // for Closest. With Closest 20 and a scale of 2, a copy at 3 m counts as 10 m, and a level
        // that ends at 15 is passed over.
        var closest = packet.Quality.Closest / distanceScale;
        foreach (ref readonly var copy in CollectionsMarshal.AsSpan(copies.Items))
        {
            var distance = Vector3.Distance(eye, copy.Place.Translation);
            var level = LevelAt(MathF.Max(distance, closest), levels);
            if (level == levels.Length)
                continue;
            var bounds = own.Transformed(copy.Place);
            if (IsInSight(bounds, frustum))
                Draw(levels[level], copies.Material, packet.Pack(copy, copies.Material), distance);
            if (isGleaming && distance < GleamEnd && (levels[level].Material ?? copies.Material).IsHalo && hiding!.Sees(bounds))
                DrawGleam(packet.Pack(copy, copies.Material));
        }
    }

    /// <summary>
    /// Adds the reflection of a light on wet streets, even if the light itself is above the picture. All reflections share one draw call.
    /// </summary>
    void DrawGleam(in Instance packed) => seen.Draw(Mesh.Square, 0, Material.Gleam, default, float.MaxValue, seen.Add(packed));

    /// <summary>Returns the index of the level for a distance, or the number of levels if the distance is beyond all of them.</summary>
    int LevelAt(float distance, ReadOnlySpan<MeshLevel> levels)
    {
        // Levels must be ordered by rising Until, and the limit itself still belongs to its level.
        // With limits of 20 and 60 and a scale of 1, 20 gives level 0, 21 gives 1, and 61 gives 2,
        // which means that nothing is drawn.
        var level = 0;
        while (level < levels.Length && distance * distanceScale > levels[level].Until)
            level++;
        return level;
    }

    void Draw(in MeshLevel level, Material material, in Instance packed, float distance)
    {
        var instance = seen.Add(packed);
        for (var part = 0; part < level.Mesh.Data.Parts.Length; part++)
            seen.Draw(level.Mesh, part, level.Material ?? material, default, distance, instance);
    }

    /// <summary>
    /// Turns the visible copies into a single draw. Their instances must follow one another in the
    /// list, so nothing else may be added during the loop. If the list holds 10 instances and three
    /// of four copies are visible, first is 10 and count is 3.
    /// </summary>
    void ReadInstanced(InstancedDraws from, in InstancedDraws.Draw draw, ValueRange values, in Frustum frustum)
    {
        var own = draw.Mesh.Data.Bounds;
        var first = 0;
        var count = 0;
        var nearest = float.MaxValue;
        foreach (ref readonly var place in from.PlacesOf(draw))
        {
            var bounds = own.Transformed(place);
            if (!IsInSight(bounds, frustum))
                continue;
            var added = seen.Add(new Instance(place, packet.PaletteOf(draw.Material)));
            if (count++ == 0)
                first = added;
            nearest = MathF.Min(nearest, Vector3.Distance(eye, place.Translation));
        }
        if (count > 0)
            seen.Draw(draw.Mesh, draw.Part, draw.Material.Look, values, nearest, first, count);
    }

    void ReadQuads(QuadSource source, in Frustum frustum)
    {
        // Comes before the test of sight, so particles outside the picture move on too, and the
        // bounds are read afterwards.
        if (source is Particles particles)
            particles.Advance();
        var bounds = source.WorldBounds;
        if (bounds.IsEmpty || !IsInSight(bounds, frustum))
            return;
        var first = quads.Count;
        source.Write(quads);
        // A source may write nothing, and then no draw is added.
        if (quads.Count > first)
            seen.DrawQuads(source.Material, Vector3.Distance(eye, bounds.Center), first, quads.Count - first);
    }

    void ReadPass(DrawPass pass, in Frustum frustum)
    {
        seen.Clear();
        // The pass chooses by its own layers, not by the camera's mask. It uses the renderers
        // found for this view, so it must run before the next FindVisible. A pass with no layers
        // gets an empty list.
        if (pass.Layers != 0)
            foreach (var list in renderers)
                foreach (var renderer in list)
                    if ((pass.Layers & 1 << renderer.Object.Layer) != 0 && IsInSight(renderer, frustum))
                    {
                        var instance = seen.Add(packet.Pack(renderer));
                        for (var part = 0; part < renderer.Mesh!.Data.Parts.Length; part++)
                            seen.Draw(renderer.Mesh, part, pass.Material, default, 0, instance);
                    }
        seen.Sort();
        var (solid, seenThrough) = seen.Write(packet, 0, seen.Count);
        // One range covers both kinds, which relies on Write placing the see-through draws
        // directly after the solid ones.
        packet.Passes.Add(new PassUse(pass.Point, packet.Use(pass.Material), pass.Layers == 0, solid.Start..seenThrough.End));
    }

    /// <summary>Copies the lamps within a square around the camera. The drawer combines them into one texture.</summary>
    void ReadLamps(Camera camera)
    {
        const float halfWidth = 64;
        var forward = camera.Transform.Forward;
        // With a level view the centre lies 51.2 m ahead, so the square reaches from 12.8 m behind
        // the eye to 115.2 m ahead. Looking down shortens the flattened vector and draws the
        // square back towards the camera.
        var center = eye + forward with { Y = 0 } * (halfWidth * 0.8f);
        // Scale and offset that take x and z to -1 to 1 within the square: with the centre at 100,
        // 164 becomes 1 and 36 becomes -1. Describe turns this into 0 to 1.
        packet.LampArea = new Vector4(1 / halfWidth, 1 / halfWidth, -center.X / halfWidth, -center.Z / halfWidth);
        foreach (var lamp in Lamp.Running)
        {
            if (lamp.StrengthNow <= 0 || lampShadows.Has(lamp))
                continue;
            var place = lamp.Transform.Position;
            var away = Vector3.Abs(place - center);
            // Keeps lamps outside the square whose range may reach into it: with a range of 10, up
            // to 74 m from the centre on either axis.
            if (MathF.Max(away.X, away.Z) > halfWidth + lamp.Range)
                continue;
            var ahead = lamp.Transform.Forward;
            // The cone holds the cosine of half the angle, so 90° gives about 0.71. From 360° on
            // it is -1, the least possible cosine, which leaves out no direction.
            packet.Lamps.Add(new LampLight
            {
                Place = new Vector4(place, lamp.Range),
                Light = new Vector4(lamp.LightNow, 0),
                Cone = new Vector4(ahead.X, ahead.Z, lamp.Angle >= 360 ? -1 : MathF.Cos(lamp.Angle / 2 * Angles.ToRadians), 0),
            });
        }
    }

    /// <summary>Matrix that puts every position outside of the shadow map, so that only the city's height map casts shadows.</summary>
    static readonly Matrix4x4 nowhere = new() { M41 = 2, M42 = 2, M44 = 1 };

    ViewConstants.Tiles CrispPlaces()
    {
        var places = new ViewConstants.Tiles();
        // Fills all places, because the list in the packet may be shorter than the fixed number of
        // tiles.
        for (var i = 0; i < CrispShadows.Most; i++)
            places[i] = i < packet.Crisp.Count ? packet.Crisp[i].Place : new Vector4(0, 0, 2, 2);
        return places;
    }

    ViewConstants Describe(Camera camera, in Matrix4x4 viewProjection)
    {
        var light = camera.Light ?? Graphics.Daylight;
        var projection = camera.Projection;
        var transform = camera.Transform;
        var mapSize = shadow.Size;
        // A room in a scene without a city has no weather.
        var isClosedRoom = Graphics.FromAbove == null && RoomLight.IsInside(eye);
        // Dividing right and up by the projection's scales gives half the picture's extent at
        // distance 1, from which a pixel's direction follows. The time wraps at 3600 to keep its
        // precision as a float. Map sizes are raised to at least 1 to avoid a division by zero.
        // The negative RoomHalf encloses no point and stays unless a room is found below.
        var constants = new ViewConstants
        {
            ViewProjection = viewProjection,
            // The shadow map is made for the sun of the window's camera, so other cameras with a light of their own can't use it.
            SunView = mapSize > 0 && (camera.Target == null || camera.Light == null) ? shadow.View : nowhere,
            ScreenRight = new Vector4(transform.Right / projection.M11, 0),
            ScreenUp = new Vector4(transform.Up / projection.M22, 0),
            Forward = new Vector4(transform.Forward - transform.Right / projection.M11 * camera.Shift.X
                - transform.Up / projection.M22 * camera.Shift.Y, 0),
            Eye = new Vector4(eye, (float)(Time.Now % 3600)),
            SunDirection = new Vector4(light.SunDirection, light.Overcast),
            Sun = new Vector4(light.Sun, light.Wetness),
            Halo = light.Halo,
            Above = new Vector4(light.Above, 1 - light.DarkSigns),
            Below = new Vector4(light.Below, 1 - light.DarkShops),
            Zenith = new Vector4(light.Zenith, light.Snow),
            Horizon = new Vector4(light.Horizon, light.StarsTurned),
            Haze = new Vector4(ToLight(light.Haze), isClosedRoom ? MathF.Min(light.HazeDensity, CleanAir) : light.HazeDensity),
            Lamps = new Vector4(light.Lamps, light.LitWindows),
            MapPlace = Graphics.FromAbove?.Place ?? Vector4.Zero,
            LampPlace = packet.LampArea / 2 + new Vector4(0, 0, 0.5f, 0.5f),
            Various = new Vector4(light.Darkness, 1f / Math.Max(mapSize, 1), camera.Target == null ? 0 : 1,
                1.5625f * shadow.Reach / Math.Max(mapSize, 1)),
            Crisp = CrispPlaces(),
            RipplePlace = packet.Ripples.Place,
            Probes = packet.Probes,
            Aside = new Vector4(light.Aside, 0),
            Subject = SubjectOf(camera),
            RoomHalf = new Vector4(-1000),
        };
        for (var i = 0; i < packet.LampTiles.Count; i++)
            (constants.LampViews[i], constants.LampPlaces[i], constants.LampLights[i]) =
                (packet.LampTiles[i].View, packet.LampTiles[i].Place, packet.LampTiles[i].Light);
        // A camera with its own light ignores rooms.
        if (camera.Light == null && RoomLight.Nearest(eye) is { } room)
            Describe(room, ref constants);
        return constants;
    }

    Vector4 SubjectOf(Camera camera)
    {
        if (camera.Subject.W <= 0 || camera.Target != null)
            return default;
        var place = camera.WorldToScreen(camera.Subject.AsVector3());
        // Rejects a subject behind the camera or so near that the camera is inside its radius. It
        // also keeps the division below away from zero, as W is positive here.
        if (place.Z < camera.Subject.W)
            return default;
        var scale = packet.Quality.RenderScale;
        // Projects the radius to pixels: 0.5 m at a depth of 5 with M22 = 2 and a height of 1000
        // gives 100. A render scale of 0.5 then makes it 50.
        var radius = camera.Subject.W * camera.Projection.M22 / place.Z * camera.ScreenSize.Y / 2;
        return new Vector4(place.X * scale, place.Y * scale, radius * scale, place.Z);
    }

    static void Describe(RoomLight room, ref ViewConstants constants)
    {
        var transform = room.Transform;
        var middle = transform.Position;
        // Each vector holds an axis and the offset of the middle along it, so its product with
        // (position, 1) is the distance from the middle. For the x axis and a middle at 10, a
        // position at 12 gives 2, to be compared with RoomHalf.
        constants.RoomX = Along(transform.Right);
        constants.RoomY = Along(transform.Up);
        constants.RoomZ = Along(transform.Forward);
        constants.RoomHalf = new Vector4(room.Size / 2, 0);
        (constants.RoomAbove, constants.RoomBelow, constants.RoomLamp) = (Linear(room.Above), Linear(room.Below), Linear(room.Lamp));

        Vector4 Along(Vector3 axis) => new(axis, -Vector3.Dot(axis, middle));

        static Vector4 Linear(Color32 color)
        {
            var seen = new Vector4(color.R, color.G, color.B, 0) / 255;
            // Squaring approximates the step from screen colour to linear light: 128 becomes 0.502
            // and then about 0.25.
            return seen * seen;
        }
    }

    /// <summary>Returns the linear light that the shaders' tone curve turns into this colour.</summary>
    static Vector3 ToLight(Vector3 seen) => seen * seen / (new Vector3(1.28f) - .44f * seen * seen);
}
