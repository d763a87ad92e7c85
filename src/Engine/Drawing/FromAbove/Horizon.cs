namespace Engine.Drawing;

/// <summary>
/// Finds objects that are hidden by houses. Rays run from the camera over the city's height map and store in each cell how high an object
/// must reach there to be visible.
/// </summary>
sealed class Horizon
{
    const int CellSize = 8;

    /// <summary>A slope so steep that everything behind it counts as hidden.</summary>
    const float Wall = 1e4f;

    /// <summary>Number of rays per frame. Their directions change with each frame, to fill the gaps between them.</summary>
    const int Rays = 48;

    /// <summary>
    /// Frames after which the older of two records is dropped. Keeping two records makes up for narrow gaps that single frames miss.
    /// </summary>
    const int FramesKept = 8;

    MapFromAbove? map;
    float[] latest = [], earlier = [];
    int cells;
    int frame;
    Vector3 lastEye;
    bool isBlind = true;

    /// <summary>Height in metres of the top of the doorway and windows, if the camera is in a room; otherwise null.</summary>
    float? topOfView;

    internal void Look(MapFromAbove? over, Camera camera)
    {
        isBlind = true;
        if (over == null || camera.FlatHeight > 0)
            return;
        var eye = camera.Transform.Position;
        if (map != over || Vector3.Distance(eye, lastEye) > CellSize)
            Forget(over);
        else if (++frame % FramesKept == 0)
        {
            (latest, earlier) = (earlier, latest);
            Array.Fill(latest, float.MaxValue);
        }
        lastEye = eye;
        if (HidingAt(eye) > eye.Y)
            return;
        isBlind = false;
        topOfView = over.TopOfViewAt(eye);

        var projection = camera.Projection;
        var forward = camera.Transform.Forward;
        // When the camera looks up or down, the corners of its view reach farther to the sides.
        var halfWidth = MathF.Atan(1 / projection.M11 / MathF.Max(MathF.Abs(forward.Y) > 0.99f ? 0.01f : 1 - forward.Y * forward.Y, 0.05f))
            + 0.05f;
        var middle = MathF.Atan2(forward.X, forward.Z);
        var shift = frame * 0.618f % 1;
        for (var ray = 0; ray < Rays; ray++)
            Walk(eye, middle + halfWidth * ((ray + shift) / Rays * 2 - 1), MathF.Min(camera.Far, 1500));
    }

    internal bool Sees(in Bounds box)
    {
        if (isBlind)
            return true;
        var (fromX, fromZ) = CellOf(box.Min);
        var (toX, toZ) = CellOf(box.Max);
        if (fromX < 0 || fromZ < 0 || toX >= cells || toZ >= cells)
            return SeesBeyond(box);
        var wasTouched = false;
        for (var z = fromZ; z <= toZ; z++)
            for (var x = fromX; x <= toX; x++)
            {
                var needed = MathF.Min(latest[z * cells + x], earlier[z * cells + x]);
                if (box.Max.Y + 0.5f > needed)
                    return true;
                wasTouched |= needed < float.MaxValue;
            }
        return !wasTouched;
    }

    /// <summary>
    /// Returns whether a box outside of the map is visible, judged by the stored heights at the map's edge in the same direction.
    /// </summary>
    bool SeesBeyond(in Bounds box)
    {
        var least = map!.Corner + new Vector2(CellSize);
        var most = map.Corner + new Vector2(map.Size - CellSize);
        var eye = new Vector2(lastEye.X, lastEye.Z);
        var nearest = Vector2.Clamp(eye, new Vector2(box.Min.X, box.Min.Z), new Vector2(box.Max.X, box.Max.Z));
        var distance = Vector2.Distance(eye, nearest);
        if (Vector2.Clamp(eye, least, most) != eye || Vector2.Clamp(nearest, least, most) == nearest || box.Max.Y < lastEye.Y)
            return true;
        var slope = (box.Max.Y + 0.5f - lastEye.Y) / distance;
        var toMiddle = Vector2.Normalize(new Vector2(box.Center.X, box.Center.Z) - eye);
        var aside = new Vector2(toMiddle.Y, -toMiddle.X) * (new Vector2(box.Size.X, box.Size.Z).Length() / 2 / distance);
        var wasTouched = false;
        const int samples = 24;
        for (var i = 0; i <= samples; i++)
        {
            var direction = Vector2.Normalize(toMiddle + aside * (2f * i / samples - 1));
            var way = MathF.Min(
                ((direction.X > 0 ? most.X : least.X) - eye.X) / (MathF.Abs(direction.X) < 1e-5f ? 1e-5f : direction.X),
                ((direction.Y > 0 ? most.Y : least.Y) - eye.Y) / (MathF.Abs(direction.Y) < 1e-5f ? 1e-5f : direction.Y));
            var (x, z) = CellOf(new Vector3(eye.X + direction.X * way, 0, eye.Y + direction.Y * way));
            var at = Math.Clamp(z, 0, cells - 1) * cells + Math.Clamp(x, 0, cells - 1);
            var needed = MathF.Min(latest[at], earlier[at]);
            if (needed < float.MaxValue && slope > (needed - lastEye.Y) / way)
                return true;
            wasTouched |= needed < float.MaxValue;
        }
        return !wasTouched;
    }

    void Walk(Vector3 eye, float angle, float end)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var steepest = -10f;
        // Steepest slope at which the player can look out through the open front of the room. A house that reaches above it hides
        // everything behind it.
        var highest = 0f;
        var isOutside = false;
        for (var distance = 0.5f; distance < end; distance += 1.3f + distance * 0.009f)
        {
            var place = eye + new Vector3(sin * distance, 0, cos * distance);
            var (x, z) = CellOf(place);
            if ((uint)x >= cells || (uint)z >= cells)
                return;
            ref var needed = ref latest[z * cells + x];
            needed = MathF.Min(needed, eye.Y + steepest * distance);
            steepest = MathF.Max(steepest, (HidingAt(place) - eye.Y) / distance);
            if (topOfView is not { } top)
                continue;
            isOutside = isOutside || map!.TopOfViewAt(place with { Y = 0 }) == null;
            if (!isOutside)
                highest = (top - eye.Y) / distance;
            else if (steepest > highest)
                steepest = Wall;
        }
    }

    void Forget(MapFromAbove over)
    {
        map = over;
        cells = over.Size / CellSize;
        if (latest.Length != cells * cells)
        {
            latest = new float[cells * cells];
            earlier = new float[cells * cells];
        }
        Array.Fill(latest, float.MaxValue);
        Array.Fill(earlier, float.MaxValue);
    }

    (int X, int Z) CellOf(Vector3 place) =>
        ((int)MathF.Floor((place.X - map!.Corner.X) / CellSize), (int)MathF.Floor((place.Z - map.Corner.Y) / CellSize));

    float HidingAt(Vector3 place)
    {
        var (x, z) = ((int)(place.X - map!.Corner.X), (int)(place.Z - map.Corner.Y));
        return (uint)x < map.Size && (uint)z < map.Size ? map.Hiding[z * map.Size + x] : 0;
    }
}
