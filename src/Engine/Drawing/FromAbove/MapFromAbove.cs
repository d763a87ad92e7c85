using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// The city seen from above, one texel a metre: it gives soft light between the houses, lamp light, far shadows, and
/// tells what stands behind what. Fill in heights and lamps, then call Finish once.
public sealed class MapFromAbove
{
    /// Heights are kept in half metres, so nothing counts as higher than 127.5.
    const float UnitsPerMetre = 2;

    /// Of shadows that are cast, then sent.
    const int LinesPerFrame = 64, RowsPerFrame = 128;

    const int LampReach = 14;

    /// New shadows come in so many steps, which take about a second together.
    const int Steps = 4;

    /// For what runs a million times before the runtime would see that it pays to optimize it.
    const MethodImplOptions Busy = MethodImplOptions.AggressiveOptimization;

    const int Directions = 12;

    static readonly float[] reaches = [1.5f, 3, 5.5f, 10, 18, 32];

    /// Where to look for roofs: in each direction at each reach, in texels.
    static readonly (int X, int Z)[] around =
    [
        .. from i in Enumerable.Range(0, Directions)
           let direction = MathF.SinCos(MathF.Tau * i / Directions)
           from reach in reaches
           select ((int)MathF.Round(direction.Cos * reach), (int)MathF.Round(direction.Sin * reach)),
    ];

    readonly List<Room> rooms = [];
    readonly byte[] pixels;
    readonly FarShadows shadows;
    bool hasSun;
    int sentRows, stepsLeft;

    public MapFromAbove(Vector2 corner, int size = 1024)
    {
        Corner = corner;
        Size = size;
        Heights = new float[size * size];
        Hiding = new float[size * size];
        Lamps = new float[size * size];
        Worn = new float[size * size];
        pixels = new byte[size * size * 4];
        shadows = new FarShadows(Heights, size, UnitsPerMetre);
        sentRows = size;
        Texture = new Texture(size, size, "map from above");
    }

    /// The least x and z that it covers.
    public Vector2 Corner { get; }

    /// Metres along each side.
    public int Size { get; }

    /// Height of what keeps the sky's light away, for each texel, x first.
    public float[] Heights { get; }

    /// Height of what nothing can be seen through. Leave out what is open: car parks, bridges, trees.
    public float[] Hiding { get; }

    /// Light of lamps and shop fronts, the sum of all that reach a place.
    public float[] Lamps { get; }

    /// How dark the ground is from wheels, from 0 to 1.
    public float[] Worn { get; }

    internal Texture Texture { get; }

    /// From x and z in the world to places in the texture: scale, then offset.
    internal Vector4 Place => new(1f / Size, 1f / Size, -Corner.X / Size, -Corner.Y / Size);

    /// Of the roof over a place in the world; 0 under the open sky.
    public float HeightAt(Vector3 place) => HeightAt((int)MathF.Floor(place.X - Corner.X), (int)MathF.Floor(place.Z - Corner.Y));

    /// Raises a turned rectangle to a height. Turn in degrees, as for objects.
    [MethodImpl(Busy)]
    public void AddHouse(Vector2 center, Vector2 size, float turn, float height, bool isOpen = false)
    {
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        var reach = new Vector2(
            MathF.Abs(cos) * size.X + MathF.Abs(sin) * size.Y,
            MathF.Abs(sin) * size.X + MathF.Abs(cos) * size.Y) / 2;
        var from = center - Corner - reach;
        var to = center - Corner + reach;
        for (var z = Math.Max((int)from.Y, 0); z <= Math.Min((int)to.Y, Size - 1); z++)
            for (var x = Math.Max((int)from.X, 0); x <= Math.Min((int)to.X, Size - 1); x++)
            {
                var away = new Vector2(x + 0.5f, z + 0.5f) + Corner - center;
                if (MathF.Abs(away.X * cos - away.Y * sin) > size.X / 2 || MathF.Abs(away.X * sin + away.Y * cos) > size.Y / 2)
                    continue;
                var at = z * Size + x;
                Heights[at] = MathF.Max(Heights[at], height);
                if (!isOpen)
                    Hiding[at] = MathF.Max(Hiding[at], height);
            }
    }

    /// A room on the ground floor of a house, open to the street along its forward axis: from its front's middle so wide and deep. From
    /// inside one sees out up to a height.
    public void AddRoom(Vector2 front, Vector2 size, float turn, float top)
    {
        // The front itself hides nothing.
        const float wall = 0.8f;
        var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
        var outward = new Vector2(sin, cos);
        var room = new Room(front + outward * ((wall - size.Y) / 2), size + new Vector2(0, wall), sin, cos, top);
        rooms.Add(room);
        var reach = size.Length() + wall;
        for (var z = Math.Max((int)(front.Y - Corner.Y - reach), 0); z <= Math.Min((int)(front.Y - Corner.Y + reach), Size - 1); z++)
            for (var x = Math.Max((int)(front.X - Corner.X - reach), 0); x <= Math.Min((int)(front.X - Corner.X + reach), Size - 1); x++)
                if (room.Holds(new Vector2(x + 0.5f, z + 0.5f) + Corner))
                    Hiding[z * Size + x] = 0;
    }

    /// How high one sees out of the room around a place. Null under the open sky.
    internal float? TopOfViewAt(Vector3 place)
    {
        foreach (var room in rooms)
            if (place.Y < room.Top + 1 && room.Holds(new Vector2(place.X, place.Z)))
                return room.Top;
        return null;
    }

    readonly record struct Room(Vector2 Middle, Vector2 Size, float Sin, float Cos, float Top)
    {
        internal bool Holds(Vector2 place)
        {
            var away = place - Middle;
            return MathF.Abs(away.X * Cos - away.Y * Sin) <= Size.X / 2 && MathF.Abs(away.X * Sin + away.Y * Cos) <= Size.Y / 2;
        }
    }

    /// A street lamp: bright below, gone at 14 m.
    public void AddLamp(Vector2 place) => AddLight(place, LampReach, static distance => 30 / (22 + distance * distance));

    /// One of its lamps goes out or on again, also after it was finished.
    public void SwitchLamp(Vector2 place, bool isLit)
    {
        AddLight(place, LampReach,
            isLit ? static distance => 30 / (22 + distance * distance) : static distance => -30 / (22 + distance * distance));
        var (fromX, fromZ) = ((int)(place.X - Corner.X - LampReach) - 2, (int)(place.Y - Corner.Y - LampReach) - 2);
        var (toX, toZ) = (Math.Min(fromX + 2 * LampReach + 5, Size - 1), Math.Min(fromZ + 2 * LampReach + 5, Size - 1));
        (fromX, fromZ) = (Math.Max(fromX, 1), Math.Max(fromZ, 1));
        if (fromX >= toX || fromZ >= toZ)
            return;
        for (var z = fromZ; z < toZ; z++)
            for (var x = fromX; x < toX; x++)
                pixels[(z * Size + x) * 4 + 1] = LightAt(z * Size + x);
        BorrowFromOutside(fromX, fromZ, toX, toZ);
        Texture.Write(0, fromZ, Size, toZ - fromZ, pixels.AsSpan(fromZ * Size * 4));
    }

    /// A lit shop window; one for every 2.5 m of its front.
    public void AddShopLight(Vector2 place) => AddLight(place, 6, static _ => 0.13f);

    /// Cars have driven here.
    [MethodImpl(Busy)]
    public void AddLane(Vector2 from, Vector2 to)
    {
        const float half = 1.6f;
        (from, to) = (from - Corner, to - Corner);
        var along = to - from;
        var (least, most) = (Vector2.Min(from, to) - new Vector2(half), Vector2.Max(from, to) + new Vector2(half));
        for (var z = Math.Max((int)least.Y, 0); z <= Math.Min((int)most.Y, Size - 1); z++)
            for (var x = Math.Max((int)least.X, 0); x <= Math.Min((int)most.X, Size - 1); x++)
            {
                var place = new Vector2(x + 0.5f, z + 0.5f);
                var share = Math.Clamp(Vector2.Dot(place - from, along) / along.LengthSquared(), 0, 1);
                var dark = 1 - Vector2.Distance(place, from + along * share) / half;
                Worn[z * Size + x] = MathF.Max(Worn[z * Size + x], dark);
            }
    }

    /// Threads that may work on it at once; 0 for all.
    public int Workers { get; init; }

    /// Works out what follows from heights and lamps. Takes a tenth of a second for a square kilometre on all cores.
    /// With a sun, its shadows are in it from the start.
    public void Finish(Vector3 sun = default)
    {
        ForEachRow(z =>
        {
            for (var x = 0; x < Size; x++)
                MeasureSky(x, z);
        }, Workers);
        BorrowFromOutside(0, 0, Size, Size);
        OpenEdge();
        if (sun != default)
        {
            CastAll(sun);
            for (var i = 0; i < shadows.Heights.Length; i++)
                pixels[i * 4 + 3] = shadows.Heights[i];
        }
        Texture.Write(0, 0, Size, Size, pixels);
    }

    /// Follows the sun: far shadows are cast and sent over several frames.
    internal void Update(Vector3 sun)
    {
        if (!hasSun)
        {
            // The first picture waits for them: nobody shall see shadows come.
            CastAll(sun);
            (sentRows, stepsLeft) = (0, 1);
        }
        if (sentRows < Size)
            SendRows();
        else if (!shadows.AreCast)
        {
            shadows.Cast(LinesPerFrame);
            if (shadows.AreCast)
                (sentRows, stepsLeft) = (0, Steps);
        }
        else if (!shadows.Fit(sun))
            shadows.Begin(sun);
    }

    void SendRows()
    {
        var rows = Math.Min(RowsPerFrame, Size - sentRows);
        for (var i = sentRows * Size; i < (sentRows + rows) * Size; i++)
        {
            ref var shown = ref pixels[i * 4 + 3];
            shown = (byte)(shown + (shadows.Heights[i] - shown) / stepsLeft);
        }
        Texture.Write(0, sentRows, Size, rows, pixels.AsSpan(sentRows * Size * 4));
        sentRows += rows;
        if (sentRows >= Size && --stepsLeft > 0)
            sentRows = 0;
    }

    void CastAll(Vector3 sun)
    {
        hasSun = true;
        shadows.Begin(sun);
        shadows.Cast(Size);
    }

    void ForEachRow(Action<int> work, int workers) =>
        Parallel.For(0, Size, new ParallelOptions { MaxDegreeOfParallelism = workers == 0 ? -1 : workers }, work);

    /// What lies beyond takes the light of the outermost texels.
    void OpenEdge()
    {
        for (var i = 0; i < Size; i++)
            foreach (var at in (ReadOnlySpan<int>)[i, (Size - 1) * Size + i, i * Size, i * Size + Size - 1])
                (pixels[at * 4], pixels[at * 4 + 1], pixels[at * 4 + 2]) = (255, 0, 0);
    }

    [MethodImpl(Busy)]
    void AddLight(Vector2 place, float reach, Func<float, float> strength)
    {
        place -= Corner;
        for (var z = Math.Max((int)(place.Y - reach), 0); z <= Math.Min((int)(place.Y + reach), Size - 1); z++)
            for (var x = Math.Max((int)(place.X - reach), 0); x <= Math.Min((int)(place.X + reach), Size - 1); x++)
            {
                var distance = Vector2.Distance(place, new Vector2(x + 0.5f, z + 0.5f));
                if (distance < reach)
                    Lamps[z * Size + x] += strength(distance) * Math.Clamp((reach - distance) / reach * 2, 0, 1);
            }
    }

    /// Looks in all directions for the steepest slope up to a roof.
    [MethodImpl(Busy)]
    void MeasureSky(int x, int z)
    {
        var seen = 0f;
        var height = 0f;
        var isByWall = false;
        for (var i = 0; i < around.Length;)
        {
            var slope = 0f;
            var hider = 0f;
            foreach (var reach in reaches)
            {
                var offset = around[i++];
                var above = HeightAt(x + offset.X, z + offset.Z);
                isByWall |= reach < 2 && above > 0;
                if (above / reach > slope)
                {
                    slope = above / reach;
                    hider = above;
                }
            }
            seen += 1 / (1 + slope * slope);
            height += hider;
        }
        var at = z * Size + x;
        // No ground is of one colour: a little of its light is taken here, where that costs the picture nothing. Not beside a
        // wall, which would get stripes from it.
        var ground = isByWall || Heights[at] > 0 ? 1 : 1 - 0.09f * Grain(x + (int)Corner.X, z + (int)Corner.Y) - 0.13f * Worn[at];
        pixels[at * 4] = ToByte(seen / Directions * 255 * ground);
        pixels[at * 4 + 1] = LightAt(at);
        pixels[at * 4 + 2] = ToByte(MathF.Max(height / Directions, Heights[at]) * UnitsPerMetre);
    }

    /// Where many lights meet it grows ever more slowly, so that pools of light stay visible on a bright pavement.
    byte LightAt(int texel) => ToByte((1 - MathF.Exp(-Lamps[texel])) * 255);

    /// Blotches some metres wide, from 0 to 1, which stay where they are in the world.
    static float Grain(int x, int z) => (Blotch(x / 3f, z / 3f) + Blotch(x / 11f + 50, z / 11f + 50)) / 2;

    static float Blotch(float x, float z)
    {
        var (left, near) = (MathF.Floor(x), MathF.Floor(z));
        var (a, b) = (x - left, z - near);
        return float.Lerp(float.Lerp(Chance(left, near), Chance(left + 1, near), a),
            float.Lerp(Chance(left, near + 1), Chance(left + 1, near + 1), a), b);

        static float Chance(float x, float z)
        {
            var mixed = (uint)((int)x * 374761393 + (int)z * 668265263);
            mixed = (mixed ^ mixed >> 13) * 1274126177;
            return (mixed >> 8 & 0xFFFF) / 65535f;
        }
    }

    /// The outermost two texels within a house take the light of the ground before it, or walls get a bright fringe.
    void BorrowFromOutside(int fromX, int fromZ, int toX, int toZ)
    {
        var width = toX - fromX;
        var filled = new bool[width * (toZ - fromZ)];
        for (var i = 0; i < filled.Length; i++)
            filled[i] = Heights[(fromZ + i / width) * Size + fromX + i % width] > 0;
        for (var ring = 1; ring <= 2; ring++)
        {
            var before = (bool[])filled.Clone();
            // The second ring needs all of the first one around it.
            var (left, near) = (fromX == 0 ? 1 : fromX + ring, fromZ == 0 ? 1 : fromZ + ring);
            var (right, far) = (toX == Size ? Size - 1 : toX - ring, toZ == Size ? Size - 1 : toZ - ring);
            for (var z = near; z < far; z++)
                for (var x = left; x < right; x++)
                    if (before[(z - fromZ) * width + x - fromX])
                        Borrow(x, z, before, filled, (z - fromZ) * width + x - fromX, width);
        }
    }

    /// The texel lies at this place among those that are looked at, which have this width.
    void Borrow(int x, int z, bool[] before, bool[] filled, int place, int width)
    {
        var count = 0;
        var r = 0;
        var g = 0;
        var b = 0;
        for (var dz = -1; dz <= 1; dz++)
            for (var dx = -1; dx <= 1; dx++)
            {
                if (before[place + dz * width + dx])
                    continue;
                var near = (z + dz) * Size + x + dx;
                count++;
                r += pixels[near * 4];
                g += pixels[near * 4 + 1];
                b += pixels[near * 4 + 2];
            }
        if (count == 0)
            return;
        var at = z * Size + x;
        pixels[at * 4] = (byte)(r / count);
        pixels[at * 4 + 1] = (byte)(g / count);
        pixels[at * 4 + 2] = (byte)(b / count);
        filled[place] = false;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float HeightAt(int x, int z) => (uint)x < Size && (uint)z < Size ? Heights[z * Size + x] : 0;

    static byte ToByte(float value) => (byte)Math.Clamp(value, 0, 255);
}
