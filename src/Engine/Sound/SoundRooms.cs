using Engine.Physics;

namespace Engine.Sound;

/// Knows by which way a sound comes to the ear. Where no room is, is out of doors: null.
public static class SoundRooms
{
    /// More than that a sound doesn't find its way through.
    const int MostDoors = 3;

    /// What is left behind a wall, and of its high tones.
    const float BehindWall = 0.032f, ClearnessBehindWall = 0.002f;

    /// What is left of a sound that goes round a house, or over it.
    const float BehindHouse = 0.45f, ClearnessBehindHouse = 0.2f;

    /// What a right angle on its way takes from a sound.
    const float Turn = 0.355f, ClearnessOfTurn = 0.4f;

    /// Metres from a door within which all is heard that comes in.
    const float NearDoor = 3;

    static readonly List<SoundRoom> rooms = [];
    static readonly List<SoundDoor> doors = [];

    /// The layers of what sounds don't go through out of doors. None costs nothing.
    public static int Walls { get; set; }

    /// Where the ear is.
    public static SoundRoom? Here { get; private set; }

    /// How much of what is out of doors comes to the ear, and of its high tones.
    public static (float Volume, float Clearness) Outside { get; private set; } = (1, 1);

    /// The room around a place that has the highest priority.
    public static SoundRoom? At(Vector3 place)
    {
        SoundRoom? found = null;
        foreach (var room in rooms)
            if ((found == null || room.Priority > found.Priority) && room.Holds(place))
                found = room;
        return found;
    }

    internal static void Add(SoundRoom room) => rooms.Add(room);

    internal static void Remove(SoundRoom room) => rooms.Remove(room);

    internal static void Add(SoundDoor door) => doors.Add(door);

    internal static void Remove(SoundDoor door) => doors.Remove(door);

    internal static void Update(Vector3 ear)
    {
        Here = At(ear);
        var goal = (Volume: 1f, Clearness: 1f);
        if (Closed(Here) != null)
        {
            var path = new Search(ear, null, null).Best;
            // A door is a small hole in a wall: with each step away from it less comes in.
            goal = (path.Volume * (path.Door is { } door ? 1 / MathF.Max(Vector3.Distance(door, ear) / NearDoor, 1) : 1), path.Clearness);
        }
        var share = Math.Min(Time.UnscaledDelta / Hearing.Change, 1);
        Outside = (float.Lerp(Outside.Volume, goal.Volume, share), float.Lerp(Outside.Clearness, goal.Clearness, share));
    }

    internal static Hearing.Path Find(Vector3 from, SoundRoom? room)
    {
        var ear = Sounds.ListenerPosition;
        if (Closed(room) == Closed(Here))
            return Closed(room) == null && IsHidden(from, ear) ? new Hearing.Path(null, 0, BehindHouse, ClearnessBehindHouse)
                : Hearing.Path.Straight;
        return new Search(ear, Closed(room), from).Best;
    }

    static SoundRoom? Closed(SoundRoom? room) => room is { IsOpen: false } ? room : null;

    static void Bend(Vector3 next, Vector3 last, ref float volume, ref float clearness)
    {
        if (last == default || next.LengthSquared() < 0.01f)
            return;
        var turns = MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(next), Vector3.Normalize(last)), -1, 1)) / (MathF.PI / 2);
        volume *= MathF.Pow(Turn, turns);
        clearness *= MathF.Pow(ClearnessOfTurn, turns);
    }

    static bool IsHidden(Vector3 from, Vector3 ear)
    {
        var way = from - ear;
        var length = way.Length();
        return Walls != 0 && length > 1 && PhysicsWorld.Ray(ear, way / length, out _, length - 0.5f, Walls, TriggerRule.Ignore);
    }

    /// Looks for the way through open doors by which most comes to the ear. It goes backwards: the first door is where the
    /// sound seems to stand.
    ref struct Search
    {
        readonly SoundRoom? goal;
        readonly Vector3? source;
        readonly Vector3 ear;

        /// Without a source, for all that sounds in the goal.
        internal Search(Vector3 ear, SoundRoom? goal, Vector3? source)
        {
            this.ear = ear;
            this.goal = goal;
            this.source = source;
            Best = new Hearing.Path(null, 0, BehindWall, ClearnessBehindWall);
            Go(ear, Closed(Here), null, default, 0, 1, 1, 0);
        }

        internal Hearing.Path Best { get; private set; }

        void Go(Vector3 at, SoundRoom? inside, SoundDoor? first, Vector3 direction, float length, float volume, float clearness, int count)
        {
            if (inside == goal)
            {
                Bend((source ?? at) - at, direction, ref volume, ref clearness);
                if (volume > Best.Volume)
                    Best = new Hearing.Path(first!.Place,
                        length - Vector3.Distance(ear, first.Place) + Vector3.Distance(at, source ?? at), volume, clearness);
                return;
            }
            if (count == MostDoors)
                return;
            foreach (var door in doors)
            {
                if (door.Openness <= 0 || door.Place == at)
                    continue;
                var (front, back) = (Closed(door.Front), Closed(door.Back));
                if (front == back || inside != front && inside != back)
                    continue;
                var (loud, clear) = (volume * MathF.Sqrt(door.Openness), clearness * door.Openness);
                Bend(door.Place - at, direction, ref loud, ref clear);
                Go(door.Place, inside == front ? back : front, first ?? door, door.Place - at, length + Vector3.Distance(at, door.Place),
                    loud, clear, count + 1);
            }
        }
    }
}
