using Engine.Physics;

namespace Engine.Sound;

/// <summary>Finds the path of sounds through rooms and doors to the listener. Outdoors, the room is null.</summary>
public static class SoundRooms
{
    /// <summary>Largest number of doors on the path of a sound.</summary>
    const int MostDoors = 3;

    /// <summary>Volume of a sound behind a wall, as a factor.</summary>
    const float BehindWall = 0.032f;

    /// <summary>Share of high frequencies of a sound behind a wall.</summary>
    const float ClearnessBehindWall = 0.002f;

    /// <summary>Volume of a sound behind a building, as a factor.</summary>
    const float BehindHouse = 0.45f;

    /// <summary>Share of high frequencies of a sound behind a building.</summary>
    const float ClearnessBehindHouse = 0.2f;

    /// <summary>Factor for the volume of a sound that turns by a right angle.</summary>
    const float Turn = 0.355f;

    /// <summary>Factor for the high frequencies of a sound that turns by a right angle.</summary>
    const float ClearnessOfTurn = 0.4f;

    /// <summary>Distance in metres from a door within which sounds from outside aren't weakened.</summary>
    const float NearDoor = 3;

    static readonly List<SoundRoom> rooms = [];
    static readonly List<SoundDoor> doors = [];

    /// <summary>Layers that block sounds outdoors. If it is 0, no rays are cast.</summary>
    public static int Walls { get; set; }

    /// <summary>The room of the listener.</summary>
    public static SoundRoom? Here { get; private set; }

    /// <summary>Volume and high frequencies at which sounds from outdoors reach the listener.</summary>
    public static (float Volume, float Clearness) Outside { get; private set; } = (1, 1);

    /// <summary>Returns the room with the highest priority at a position, or null.</summary>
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
            // A door is a small opening, so sounds from outside become weaker with the distance from it.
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

    /// <summary>
    /// Searches the loudest path through open doors. It starts at the listener, because the first door determines where the sound seems to
    /// come from.
    /// </summary>
    ref struct Search
    {
        readonly SoundRoom? goal;
        readonly Vector3? source;
        readonly Vector3 ear;

        /// <summary>Searches a path to the source, or to the whole room <paramref name="goal"/> if there is no source.</summary>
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
