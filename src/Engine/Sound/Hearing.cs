namespace Engine.Sound;

/// How a sound reaches the ear: straight, through walls, or through the doors of a house.
sealed class Hearing
{
    /// Seconds in which a change is heard whole.
    internal const float Change = 0.35f;

    /// Seconds between two looks for what stands in the way.
    const double Pause = 0.5;

    double nextLook;
    Path path;

    /// Where it seems to be.
    public Vector3 Position { get; private set; }

    /// In metres, along the way that it takes.
    public float Distance { get; private set; }

    public float Volume { get; private set; }

    public float Clearness { get; private set; }

    /// Where it sounds.
    public SoundRoom? Room { get; private set; }

    public void Start(Vector3? place)
    {
        nextLook = 0;
        Update(place, float.MaxValue);
    }

    public void Update(Vector3? place, float seconds)
    {
        if (place is not { } from)
        {
            Position = Vector3.Zero;
            Distance = 0;
            Volume = Clearness = 1;
            Room = null;
            return;
        }
        if (Time.UnscaledNow >= nextLook)
        {
            // Not all at once.
            nextLook = Time.UnscaledNow + Pause * (0.75 + 0.5 * Random.Shared.NextDouble());
            Room = SoundRooms.At(from);
            path = SoundRooms.Find(from, Room);
        }
        var ear = Sounds.ListenerPosition;
        var goal = from;
        if (path.Door is { } door)
        {
            // Behind the door, as far as its way is long.
            var way = door - ear;
            var length = way.Length();
            goal = length < 0.1f ? from : ear + way * ((length + path.Beyond) / length);
        }
        var share = Math.Min(seconds / Change, 1);
        // What moves by itself is followed at once; only another way is glided to.
        Position = path.Door == null && Vector3.DistanceSquared(Position, from) < 9 ? from : Vector3.Lerp(Position, goal, share);
        Distance = Vector3.Distance(Position, ear);
        Volume += (path.Volume - Volume) * share;
        Clearness += (path.Clearness - Clearness) * share;
    }

    /// Through a door it seems to stand there, and has come so many metres before.
    public readonly record struct Path(Vector3? Door, float Beyond, float Volume, float Clearness)
    {
        public static readonly Path Straight = new(null, 0, 1, 1);
    }
}
