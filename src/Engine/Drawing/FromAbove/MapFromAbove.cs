using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// <summary>
/// A height map of the city with one texel per metre. Gives the soft light between houses, the light of lamps, distant shadows, and the
/// heights that hide objects. Add houses and lamps first, then call Finish once.
/// </summary>
public sealed class MapFromAbove
{
    /// <summary>Units per metre of stored heights. They fit into a byte, so the greatest height is 127.5 metres.</summary>
    const float UnitsPerMetre = 2;

    /// <summary>Lines of far shadows that are calculated per frame.</summary>
    const int LinesPerFrame = 64;

    /// <summary>Rows of the texture that are uploaded per frame.</summary>
    const int RowsPerFrame = 128;

    const int LampReach = 14;

    /// <summary>Number of steps in which new shadows fade in. Together they take about a second.</summary>
    const int Steps = 4;

    /// <summary>
    /// Compiles a method with full optimisation at once. Used for long loops that run before the runtime would optimise them.
    /// </summary>
    const MethodImplOptions Busy = MethodImplOptions.AggressiveOptimization;

    const int Directions = 12;

    static readonly float[] reaches = [1.5f, 3, 5.5f, 10, 18, 32];

    /// <summary>Offsets in texels at which roofs are looked up: each direction at each distance.</summary>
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

    /// <summary>Lowest x and z of the map in world space.</summary>
    public Vector2 Corner { get; }

    /// <summary>Width and depth of the map in metres.</summary>
    public int Size { get; }

    /// <summary>Height in metres of whatever blocks the light of the sky, for each texel, row by row along x.</summary>
    public float[] Heights { get; }

    /// <summary>
    /// Height in metres below which nothing can be seen through a texel. Open structures such as car parks, bridges and trees are left out.
    /// </summary>
    public float[] Hiding { get; }

    /// <summary>Light of lamps and shop windows, added up for each texel.</summary>
    public float[] Lamps { get; }

    /// <summary>Darkness of the ground from tyres, from 0 to 1.</summary>
    public float[] Worn { get; }

    internal Texture Texture { get; }

    /// <summary>Scale (X, Y) and offset (Z, W) from world x and z to texture coordinates.</summary>
    internal Vector4 Place => new(1f / Size, 1f / Size, -Corner.X / Size, -Corner.Y / Size);

    /// <summary>Returns the height in metres of the roof over a world position; 0 under the open sky.</summary>
    public float HeightAt(Vector3 place) => HeightAt((int)MathF.Floor(place.X - Corner.X), (int)MathF.Floor(place.Z - Corner.Y));

    /// <summary>
    /// Enters a rectangular house, with its height in metres and its rotation in degrees. An open one, such as a roof on posts, doesn't
    /// hide the street.
    /// </summary>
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

    /// <summary>
    /// Adds a room on the ground floor that is open to the street. Front is the middle of its open side, size its width and depth, and top
    /// the height in metres up to which its opening gives a view of the street.
    /// </summary>
    public void AddRoom(Vector2 front, Vector2 size, float turn, float top)
    {
        // The room is extended by the thickness of its front wall, so that the wall doesn't hide the street either.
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

    /// <summary>Returns the height in metres of the opening of the room around a position, or null outside of rooms.</summary>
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

    /// <summary>Adds a street lamp, whose light ends at 14 metres.</summary>
    public void AddLamp(Vector2 place) => AddLight(place, LampReach, static distance => 30 / (22 + distance * distance));

    /// <summary>Switches a street lamp on or off. Can also be called after Finish.</summary>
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

    /// <summary>Adds the light of a shop window. Call it for every 2.5 metres of a shop's front.</summary>
    public void AddShopLight(Vector2 place) => AddLight(place, 6, static _ => 0.13f);

    /// <summary>Darkens the ground where cars drive.</summary>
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

    /// <summary>Highest number of threads for Finish; 0 for all cores.</summary>
    public int Workers { get; init; }

    /// <summary>
    /// Calculates the texture from heights and lamps, which takes a tenth of a second per square kilometre on all cores. If a sun direction
    /// is given, the texture also contains its shadows.
    /// </summary>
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

    /// <summary>Follows the sun. New far shadows are calculated and uploaded over several frames.</summary>
    internal void Update(Vector3 sun)
    {
        if (!hasSun)
        {
            // The first frame waits for its shadows, so that the player doesn't see them appear.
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

    /// <summary>Gives the outermost texels open sky without lamps, because everything outside of the map takes their light.</summary>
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

    /// <summary>Calculates the light of a texel from the steepest slope up to a roof in each direction.</summary>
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
        // Varies the brightness of the ground. Texels beside walls are left out, because walls would get stripes from it.
        var ground = isByWall || Heights[at] > 0 ? 1 : 1 - 0.09f * Grain(x + (int)Corner.X, z + (int)Corner.Y) - 0.13f * Worn[at];
        pixels[at * 4] = ToByte(seen / Directions * 255 * ground);
        pixels[at * 4 + 1] = LightAt(at);
        pixels[at * 4 + 2] = ToByte(MathF.Max(height / Directions, Heights[at]) * UnitsPerMetre);
    }

    /// <summary>
    /// Returns the lamp light of a texel as a byte. The sum of many lamps is compressed, so that their circles of light stay visible on
    /// bright pavements.
    /// </summary>
    byte LightAt(int texel) => ToByte((1 - MathF.Exp(-Lamps[texel])) * 255);

    /// <summary>Returns a pattern of blotches some metres wide, from 0 to 1. It depends only on the world position.</summary>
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

    /// <summary>
    /// Gives the outermost two texels within each house the light of the ground outside; otherwise walls would have a bright fringe.
    /// </summary>
    void BorrowFromOutside(int fromX, int fromZ, int toX, int toZ)
    {
        var width = toX - fromX;
        var filled = new bool[width * (toZ - fromZ)];
        for (var i = 0; i < filled.Length; i++)
            filled[i] = Heights[(fromZ + i / width) * Size + fromX + i % width] > 0;
        for (var ring = 1; ring <= 2; ring++)
        {
            var before = (bool[])filled.Clone();
            // The second ring takes its light from the first, so the first must be complete all around.
            var (left, near) = (fromX == 0 ? 1 : fromX + ring, fromZ == 0 ? 1 : fromZ + ring);
            var (right, far) = (toX == Size ? Size - 1 : toX - ring, toZ == Size ? Size - 1 : toZ - ring);
            for (var z = near; z < far; z++)
                for (var x = left; x < right; x++)
                    if (before[(z - fromZ) * width + x - fromX])
                        Borrow(x, z, before, filled, (z - fromZ) * width + x - fromX, width);
        }
    }

    /// <summary>
    /// Gives a texel the mean light of its neighbours outside of houses. Place is its index in the arrays, whose rows have the given width.
    /// </summary>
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
