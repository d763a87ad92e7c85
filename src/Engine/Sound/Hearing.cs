namespace Engine.Sound;

/// <summary>Calculates how a sound reaches the listener: directly, through walls, or through the doors of a building.</summary>
sealed class Hearing
{
    /// <summary>Seconds until a change is completely audible.</summary>
    internal const float Change = 0.35f;

    /// <summary>Seconds between two searches for obstacles.</summary>
    const double Pause = 0.5;

    double nextLook;
    Path path;

    /// <summary>The position from which the sound seems to come.</summary>
    public Vector3 Position { get; private set; }

    /// <summary>Distance in metres along the path of the sound.</summary>
    public float Distance { get; private set; }

    public float Volume { get; private set; }

    public float Clearness { get; private set; }

    /// <summary>The room in which the sound is played; null outdoors.</summary>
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
            // Random intervals, so that the searches of all sounds are spread over several frames.
            nextLook = Time.UnscaledNow + Pause * (0.75 + 0.5 * Random.Shared.NextDouble());
            Room = SoundRooms.At(from);
            path = SoundRooms.Find(from, Room);
        }
        var ear = Sounds.ListenerPosition;
        var goal = from;
        if (path.Door is { } door)
        {
            // The sound seems to come from behind the door, at a distance equal to the length of its path.
            var way = door - ear;
            var length = way.Length();
            goal = length < 0.1f ? from : ear + way * ((length + path.Beyond) / length);
        }
        var share = Math.Min(seconds / Change, 1);
        // A direct sound follows its source immediately. Changes to another path are smoothed.
        Position = path.Door == null && Vector3.DistanceSquared(Position, from) < 9 ? from : Vector3.Lerp(Position, goal, share);
        Distance = Vector3.Distance(Position, ear);
        Volume += (path.Volume - Volume) * share;
        Clearness += (path.Clearness - Clearness) * share;
    }

    /// <summary>
    /// The path of a sound. If it comes through a door, <paramref name="Beyond"/> is the length of the path behind that door in metres.
    /// </summary>
    public readonly record struct Path(Vector3? Door, float Beyond, float Volume, float Clearness)
    {
        public static readonly Path Straight = new(null, 0, 1, 1);
    }
}
