/*
 * Merges the loaded sound banks into tables by name, ignoring case, from which the rest of the
 * mixer reads events, designs, music and bus settings. Load and Unload count the uses of a bank;
 * when one is added or dropped, Refresh empties the tables and fills them again from the banks
 * that are left. BusOf and TakesOf create buses and clips at first use, and Unload releases clips
 * that no remaining design names.
 */
namespace Engine.Sound.Mixing;

public static partial class Mixer
{
    static readonly Dictionary<SoundBank, int> banks = [];
    static readonly Dictionary<string, SoundAction[]> events = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, SoundDesign> designs = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, MusicPiece> pieces = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// Not emptied by Refresh, so a bus keeps its group, mute and tone while banks come and go.
    /// </summary>
    static readonly Dictionary<string, SoundBus> buses = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, string> flows = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, string> volumes = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, float> defaults = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// From "group-state" to the tone factors of the buses that this state changes.
    /// </summary>
    static readonly Dictionary<string, Dictionary<string, Vector2>> stateTones = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, Dictionary<string, float>> yields = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, SoundTakes> known = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Loads a sound bank. Its events can be used immediately, while its clips are still loading. Calls are counted, so each needs its own
    /// <see cref="Unload"/>.
    /// </summary>
    public static void Load(SoundBank bank)
    {
        banks[bank] = banks.GetValueOrDefault(bank) + 1;
        if (banks[bank] > 1)
            return;
        Refresh();
        if (Sounds.IsSilent)
            return;
        foreach (var (name, design) in bank.Sounds)
        {
            // TakesOf is called for its side effect: it enters the clip in known, where IsReady
            // waits for it. Null stands for the name of the sound.
            if (design.Clip != "")
                TakesOf(design.Clip ?? name);
            foreach (var clip in design.Cases.Values)
                TakesOf(clip);
        }
    }

    public static void Unload(SoundBank bank)
    {
        if (!banks.TryGetValue(bank, out var count))
            return;
        if (count > 1)
        {
            banks[bank] = count - 1;
            return;
        }
        banks.Remove(bank);
        Refresh();
        // Refresh has already reduced designs to the remaining banks, so a clip that another bank
        // shares stays loaded.
        var named = designs.SelectMany(static design => design.Value.Cases.Values.Append(design.Value.Clip ?? design.Key))
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var takes in known.Values.Where(takes => !named.Contains(takes.Name)).ToArray())
        {
            takes.Release();
            known.Remove(takes.Name);
        }
    }

    /// <summary>True if all clips of the loaded banks are ready.</summary>
    public static bool IsReady => known.Values.All(static takes => takes.IsLoaded);

    public static bool Knows(string eventName) => events.ContainsKey(eventName);

    /// <summary>Returns the group of a bus, for sounds that are played without an event.</summary>
    public static SoundGroup GroupOf(string bus) => BusOf(bus).Group;

    static void Refresh()
    {
        events.Clear();
        designs.Clear();
        pieces.Clear();
        flows.Clear();
        volumes.Clear();
        defaults.Clear();
        stateTones.Clear();
        yields.Clear();
        foreach (var bank in banks.Keys)
        {
            Fill(flows, bank.Buses);
            Fill(volumes, bank.Volumes);
            Fill(defaults, bank.Parameters);
            Fill(stateTones, bank.States);
            Fill(yields, bank.Yields);
            Fill(designs, bank.Sounds);
            Fill(pieces, bank.Pieces);
            foreach (var name in bank.Sounds.Keys)
                events[name] = [new SoundAction(SoundVerb.Play, name, "", -1)];
        }
        // Runs after the sounds of all banks are entered, so a written event replaces the
        // automatic one of the same name, whichever bank holds the sound.
        foreach (var bank in banks.Keys)
            foreach (var (name, lines) in bank.Events)
                events[name] = [.. lines.Select(line => Parse(name, line)).OfType<SoundAction>()];
        // Needs the complete flows, because BusOf may create buses here. A parameter without a
        // value or default counts as 100, which is a level of 1.
        foreach (var (parameter, bus) in volumes)
            BusOf(bus).Level = LevelOf(GetParameter(parameter));
        // Decibels become a factor: -20 gives 0.1, and 0 gives 1.
        foreach (var (bus, decibels) in banks.Keys.SelectMany(static bank => bank.Levels))
            BusOf(bus).Gain = MathF.Pow(10, decibels / 20);

        // For equal names the later bank wins. Nested tables are replaced whole, not merged.
        static void Fill<T>(Dictionary<string, T> all, Dictionary<string, T> some)
        {
            foreach (var (name, value) in some)
                all[name] = value;
        }
    }

    static SoundAction? Parse(string name, string line)
    {
        if (SoundAction.TryParse(line, out var action))
            return action;
        Log.Warning($"The sound event '{name}' contains '{line}', which isn't a valid action.");
        return null;
    }

    static SoundTakes TakesOf(string clip) => known.TryGetValue(clip, out var takes) ? takes : known[clip] = new SoundTakes(clip);

    /// <summary>
    /// A new bus is placed in the one it flows into, which is created first if necessary. Later
    /// changes to flows don't move an existing bus.
    /// </summary>
    static SoundBus BusOf(string name)
    {
        if (buses.TryGetValue(name, out var bus))
            return bus;
        var around = flows.GetValueOrDefault(name, "");
        return buses[name] = new SoundBus(name, around.Length == 0 || around == name ? null : BusOf(around).Group);
    }

    /// <summary>
    /// Walks outwards from the bus, which counts as within itself. If Radio flows into Music, Radio
    /// is within Music, but not the reverse.
    /// </summary>
    static bool IsWithin(string bus, string other)
    {
        for (var at = BusOf(bus).Group; at != null; at = at.Around)
            if (at.Name.Equals(other, StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }
}
