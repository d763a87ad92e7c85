using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// Copies what the cameras see into a frame packet.
sealed class SceneReader
{
    readonly DrawList seen = new();
    readonly InstancedDraws instanced = new();
    readonly SunShadow shadow = new();
    readonly Horizon horizon = new();
    readonly QuadWriter quads = new();
    readonly List<Camera> cameras = [];
    FramePacket packet = new();
    float distanceScale;
    Vector3 eye;

    internal List<Material> Prepared { get; } = [];

    internal void Read(FramePacket into)
    {
        packet = into;
        packet.Clear();
        packet.ScreenSize = Graphics.ScreenSize;
        (packet.Backdrop, packet.BackdropBlur) = (Graphics.Backdrop, Graphics.BackdropBlur);
        packet.Quality = Graphics.Quality;
        packet.FromAbove = Graphics.FromAbove?.Texture;
        Graphics.FromAbove?.Update(Graphics.Daylight.SunDirection);
        cameras.AddRange(Camera.Running);
        var main = FindMain();
        foreach (var camera in cameras)
            if (camera.IsRunning)
                ReadView(camera, ReferenceEquals(camera, main));
        cameras.Clear();
        packet.Copy(Graphics.Interface);
        packet.Prepared.AddRange(Prepared);
        Prepared.Clear();
        packet.Writes = TextureWrites.Exchange(packet.Writes);
    }

    /// From a begin-rendering event: many copies of one part of a mesh.
    internal void Draw(Mesh mesh, int part, Material material, ReadOnlySpan<Matrix4x4> places, PropertyValues? values, bool castsShadow)
    {
        if (material.Instancing && part < mesh.Data.Parts.Length)
            instanced.Add(mesh, part, material, values == null ? default : packet.Copy(values), castsShadow, places);
    }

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
        instanced.Clear();
        eye = camera.Transform.Position;
        distanceScale = MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians) / MathF.Tan(30 * Angles.ToRadians) / Graphics.Quality.Detail;
        if (isMain)
            ShowLevels();
        camera.RaiseBeginRendering();
        eye = camera.Transform.Position;
        if (isMain)
        {
            shadow.Read(packet, camera, instanced);
            ReadLamps(camera);
        }
        horizon.Look(isMain ? Graphics.FromAbove : null, camera);

        var viewProjection = camera.View * camera.Projection;
        var frustum = Frustum.From(viewProjection);
        foreach (var renderer in MeshRenderer.Running)
            ReadRenderer(renderer, camera.CullingMask, frustum);
        foreach (var placements in Placements.Running)
            if ((camera.CullingMask & 1 << placements.Object.Layer) != 0 && placements.Shadows != ShadowMode.Only)
                ReadPlacements(placements, frustum);

        foreach (ref readonly var draw in CollectionsMarshal.AsSpan(instanced.All))
            ReadInstanced(draw, frustum);
        quads.Begin(packet.Quads, camera);
        foreach (var source in QuadSource.Running)
            if ((camera.CullingMask & 1 << source.Object.Layer) != 0)
                ReadQuads(source, frustum);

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
        for (var i = 0; i < LevelGroup.Running.Count; i++)
        {
            var group = LevelGroup.Running[i];
            group.Show(group.LevelAt(Vector3.Distance(eye, group.Transform.Position) * distanceScale));
        }
    }

    void ReadRenderer(MeshRenderer renderer, int mask, in Frustum frustum)
    {
        if (renderer.IsOutOfSight || renderer.Mesh is not { } mesh || renderer.Shadows == ShadowMode.Only || (mask & 1 << renderer.Object.Layer) == 0)
            return;
        if (!IsSeen(renderer, frustum))
            return;
        var bounds = renderer.WorldBounds;
        var distance = Vector3.Distance(eye, Vector3.Clamp(eye, bounds.Min, bounds.Max));
        var instance = seen.Add(packet.Pack(renderer));
        var values = renderer.Values == null ? default : packet.Copy(renderer.Values);
        for (var part = 0; part < mesh.Data.Parts.Length; part++)
            seen.Draw(mesh, part, renderer.MaterialOf(part).Look, values, distance, instance);
    }

    bool IsSeen(MeshRenderer renderer, in Frustum frustum)
    {
        if (renderer.Levels is { } levels && levels.LevelAt(Vector3.Distance(eye, levels.Transform.Position) * distanceScale) != renderer.Level)
            return false;
        var bounds = renderer.WorldBounds;
        return frustum.Sees(bounds) && horizon.Sees(bounds);
    }

    void ReadPlacements(Placements placements, in Frustum frustum)
    {
        var levels = placements.Levels.AsSpan();
        var bounds = placements.Measure();
        for (var i = 0; i < bounds.Length; i++)
        {
            ref readonly var placement = ref placements[i];
            var distance = Vector3.Distance(eye, placement.Position);
            var level = 0;
            while (level < levels.Length && distance * distanceScale > levels[level].Until)
                level++;
            if (level == levels.Length || !frustum.Sees(bounds[i]) || !horizon.Sees(bounds[i]))
                continue;
            var mesh = levels[level].Mesh;
            var instance = seen.Add(packet.Pack(placement));
            for (var part = 0; part < mesh.Data.Parts.Length; part++)
                seen.Draw(mesh, part, levels[level].Material ?? placements.Material, default, distance, instance);
        }
    }

    void ReadInstanced(in InstancedDraws.Draw draw, in Frustum frustum)
    {
        var own = draw.Mesh.Data.Bounds;
        var (first, count, nearest) = (0, 0, float.MaxValue);
        foreach (ref readonly var place in instanced.PlacesOf(draw))
        {
            var bounds = own.Transformed(place);
            if (!frustum.Sees(bounds) || !horizon.Sees(bounds))
                continue;
            var added = seen.Add(new Instance(place, packet.PaletteOf(draw.Material)));
            if (count++ == 0)
                first = added;
            nearest = MathF.Min(nearest, Vector3.Distance(eye, place.Translation));
        }
        if (count > 0)
            seen.Draw(draw.Mesh, draw.Part, draw.Material.Look, draw.Values, nearest, first, count);
    }

    void ReadQuads(QuadSource source, in Frustum frustum)
    {
        if (source is Particles particles)
            particles.Advance();
        var bounds = source.WorldBounds;
        if (bounds.IsEmpty || !frustum.Sees(bounds) || !horizon.Sees(bounds))
            return;
        var first = quads.Count;
        source.Write(quads);
        if (quads.Count > first)
            seen.DrawQuads(source.Material, Vector3.Distance(eye, bounds.Center), first, quads.Count - first);
    }

    void ReadPass(DrawPass pass, in Frustum frustum)
    {
        seen.Clear();
        if (pass.Layers != 0)
            foreach (var renderer in MeshRenderer.Running)
                if ((pass.Layers & 1 << renderer.Object.Layer) != 0 && renderer.Mesh is { } mesh && IsSeen(renderer, frustum))
                {
                    var instance = seen.Add(packet.Pack(renderer));
                    for (var part = 0; part < mesh.Data.Parts.Length; part++)
                        seen.Draw(mesh, part, pass.Material, default, 0, instance);
                }
        seen.Sort();
        var (solid, seenThrough) = seen.Write(packet, 0, seen.Count);
        packet.Passes.Add(new PassUse(pass.Point, packet.Use(pass.Material), pass.Layers == 0, solid.Start..seenThrough.End));
    }

    /// Those within a square around the camera, of which the drawer makes one picture.
    void ReadLamps(Camera camera)
    {
        const float halfWidth = 64;
        var forward = camera.Transform.Forward;
        var center = eye + forward with { Y = 0 } * (halfWidth * 0.8f);
        packet.LampArea = new Vector4(1 / halfWidth, 1 / halfWidth, -center.X / halfWidth, -center.Z / halfWidth);
        foreach (var lamp in Lamp.Running)
        {
            var place = lamp.Transform.Position;
            var away = Vector3.Abs(place - center);
            if (MathF.Max(away.X, away.Z) > halfWidth + lamp.Range)
                continue;
            var ahead = lamp.Transform.Forward;
            var color = new Vector4(lamp.Color.R, lamp.Color.G, lamp.Color.B, 0) / 255;
            packet.Lamps.Add(new LampLight
            {
                Place = new Vector4(place, lamp.Range),
                Light = color * color * lamp.Strength,
                Cone = new Vector4(ahead.X, ahead.Z, lamp.Angle >= 360 ? -1 : MathF.Cos(lamp.Angle / 2 * Angles.ToRadians), 0),
            });
        }
    }

    ViewConstants Describe(Camera camera, in Matrix4x4 viewProjection)
    {
        var light = Graphics.Daylight;
        var projection = camera.Projection;
        var transform = camera.Transform;
        return new ViewConstants
        {
            ViewProjection = viewProjection,
            SunView = shadow.View,
            ScreenRight = new Vector4(transform.Right / projection.M11, 0),
            ScreenUp = new Vector4(transform.Up / projection.M22, 0),
            Forward = new Vector4(transform.Forward, 0),
            Eye = new Vector4(eye, (float)(Time.Now % 3600)),
            SunDirection = new Vector4(light.SunDirection, light.Overcast),
            Sun = new Vector4(light.Sun, light.Wetness),
            Above = new Vector4(light.Above, 0),
            Below = new Vector4(light.Below, 0),
            Zenith = new Vector4(light.Zenith, 0),
            Horizon = new Vector4(light.Horizon, 0),
            Haze = new Vector4(ToLight(light.Haze), light.HazeDensity),
            Lamps = new Vector4(light.Lamps, light.LitWindows),
            MapPlace = Graphics.FromAbove?.Place ?? Vector4.Zero,
            LampPlace = packet.LampArea / 2 + new Vector4(0, 0, 0.5f, 0.5f),
            Various = new Vector4(light.Darkness, 1f / packet.Quality.ShadowMapSize, camera.Target == null ? 0 : 1, 1.5625f * packet.Quality.ShadowDistance / packet.Quality.ShadowMapSize),
        };
    }

    /// The light that the tone curve of the shaders turns into this colour.
    static Vector3 ToLight(Vector3 seen) => seen * seen / (new Vector3(1.28f) - .44f * seen * seen);
}
