/*
 * Gathers the names that all sound banks define into six sets, then looks up in them every name
 * that the banks, the CSV tables, the voice samples and the calls in code use. Make runs these
 * stages in order and must fill the sets from every bank before it checks the first, because one
 * bank may refer to names of another. Faults go to the output, and no asset is added.
 */
using System.Text;
using System.Text.RegularExpressions;
using Engine.Assets;
using Engine.Sound.Mixing;

namespace Content.Recipes;

/// <summary>
/// Checks the names of sounds and makes no assets. It compares the sounds, parameters and states that tables and code name with the sound
/// banks, and these with the clips.
/// </summary>
sealed partial class SoundNameRecipe(string root) : IRecipe
{
    const string Banks = "Config/AudioConfig", Tables = "Config/Tables";

    /// <summary>Column with the start of the names of voice samples. The table <see cref="Voices"/> has their ends.</summary>
    const string VoiceSample = "uI_PlayerCreation_VoiceSample";
    const string Voices = "AudioPlayerAi.csv";

    /// <summary>Columns of sound tables that don't name sounds.</summary>
    static readonly HashSet<string> others =
    [
        "duration", "iconName", "bAvailableForCityMap", "bAvailableForWildMap", "id", "desc", "soundBank", "name", "buttonId",
        "sliderId", "dropdownId",
        "actionMaps", "inputAction", "keyboard", "panelName", "tag",
        "triggerType", "intValue1", "stringValue1", "switchName", "footInWater", VoiceSample,
    ];

    /// <summary>
    /// Names are compared without regard to case, so a table may write "click" for a sound "Click".
    /// Make fills the sets, and all the checks only read them.
    /// </summary>
    readonly HashSet<string> events = new(StringComparer.OrdinalIgnoreCase), parameters = new(StringComparer.OrdinalIgnoreCase),
        states = new(StringComparer.OrdinalIgnoreCase), switches = new(StringComparer.OrdinalIgnoreCase),
        buses = new(StringComparer.OrdinalIgnoreCase), pieces = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> Sources => [Banks, Tables, .. Code];

    IEnumerable<string> Code => Directory.EnumerateFiles(Path.Combine(root, "src/Game"), "*.cs", SearchOption.AllDirectories)
        .Order(StringComparer.Ordinal);

    public void Make(IOutput output)
    {
        // The sets are fields and outlive a call. Without this, a second run would still accept
        // names that have since left the banks.
        foreach (var names in (HashSet<string>[])[events, parameters, states, switches, buses, pieces])
            names.Clear();
        var banks = Directory.GetFiles(Path.Combine(root, "content", Banks), "*.asset.json").Order(StringComparer.Ordinal)
            .Select(file => (Path: $"{Banks}/{Path.GetFileName(file)}", Bank: Read(file, output)))
            .Where(static file => file.Bank != null).ToArray();
        foreach (var (_, bank) in banks)
        {
            // Sounds count as events too, so a table or a call may name a sound directly, without
            // an event that plays it.
            events.UnionWith(bank!.Events.Keys.Concat(bank.Sounds.Keys));
            // Volumes maps parameters to buses: its keys are gathered here, and CheckBank looks up
            // its values among the buses.
            parameters.UnionWith(bank.Parameters.Keys.Concat(bank.Volumes.Keys));
            states.UnionWith(bank.States.Keys);
            // A piece also defines states through its mixes. With By "mode" and a mix "calm" it
            // adds "mode-calm", the same form that IsKnown builds from the target and value of an
            // action.
            states.UnionWith(bank.Pieces.Values.SelectMany(static piece => piece.Mixes.Keys.Select(state => $"{piece.By}-{state}")));
            switches.UnionWith(bank.Sounds.Values.Select(static sound => sound.Switch).OfType<string>());
            buses.UnionWith(bank.Buses.Keys);
            pieces.UnionWith(bank.Pieces.Keys);
        }
        foreach (var (path, bank) in banks)
            CheckBank(path, bank!, fault => output.Fault(path, 0, fault));
        // The table of voices holds only the ends of names, which would all fail here, so
        // CheckVoices joins them with their start first. In tables that aren't about sounds, only
        // columns that IsSound accepts are checked.
        foreach (var file in Directory.GetFiles(Path.Combine(root, "content", Tables), "*.csv").Order(StringComparer.Ordinal))
            if (Path.GetFileName(file) is var name && name is not ("UserSettingAudio.csv" or Voices))
                CheckTable($"{Tables}/{name}", File.ReadAllText(file), name.Contains("Audio") || name == "AmbientSound.csv", output);
        CheckVoices(output);
        foreach (var file in Code)
            foreach (Match call in Named().Matches(File.ReadAllText(file)))
                if (!events.Contains(call.Groups[1].Value))
                    output.Fault(Path.GetRelativePath(Path.Combine(root, "content"), file).Replace('\\', '/'), 0,
                        $"no sound bank contains '{call.Groups[1].Value}'");
    }

    /// <summary>
    /// Returns null for an asset of another type, which Make then leaves out. Reading as text and
    /// encoding again drops a byte order mark.
    /// </summary>
    static SoundBank? Read(string file, IOutput output)
    {
        var bytes = Encoding.UTF8.GetBytes(File.ReadAllText(file));
        var asset = DataAsset.Read(bytes, new Check(Path.GetFileName(file), output), out var fill);
        fill();
        return asset as SoundBank;
    }

    void CheckBank(string path, SoundBank bank, Action<string> fault)
    {
        // Collects each place where a bank names a bus. Only the keys of Buses define one, in this
        // bank or another, so a level or yield for an undefined bus is a fault.
        foreach (var bus in bank.Sounds.Values.Select(static sound => sound.Bus)
            .Concat(bank.Pieces.Values.Select(static piece => piece.Bus))
            .Concat(bank.Volumes.Values).Concat(bank.Levels.Keys)
            .Concat(bank.Yields.Keys).Concat(bank.Yields.Values.SelectMany(static others => others.Keys))
            .Concat(bank.States.Values.SelectMany(static tones => tones.Keys)).Where(bus => !buses.Contains(bus)))
            fault($"there is no bus '{bus}'");
        foreach (var (name, sound) in bank.Sounds)
        {
            // A sound without a Clip uses its own name: "Click" then needs a clip "Click". An
            // empty clip name passes, as it refers to no file.
            foreach (var clip in sound.Cases.Values.Append(sound.Clip ?? name))
                if (clip.Length > 0 && !Soundscape.SoundRecipe.Has(clip))
                    fault($"the sound '{name}' has no clip '{clip}'");
            foreach (var parameter in sound.VolumeBy.Keys.Concat(sound.PitchBy.Keys).Concat(sound.ClearBy.Keys))
                if (!parameters.Contains(parameter))
                    fault($"the sound '{name}' follows the parameter '{parameter}', which no bank contains");
        }
        foreach (var clip in bank.Pieces.Values.SelectMany(static piece => piece.Parts))
            if (!Soundscape.SoundRecipe.Has(clip))
                fault($"there is no part '{clip}'");
        // Each line gives at most one fault: only a line that parses has a verb and target to look
        // up.
        foreach (var (name, line) in bank.Events.SelectMany(static row => row.Value.Select(line => (row.Key, line))))
            if (!SoundAction.TryParse(line, out var action))
                fault($"the event '{name}' has the line '{line}', which isn't a valid action");
            else if (!IsKnown(action))
                fault($"the event '{name}' has the line '{line}', which refers to something that no bank contains");
    }

    /// <summary>
    /// The verb decides which set must contain the target. Music may have an empty target. For
    /// State, target and value are checked together, but for Switch only the target is. A new verb
    /// without a case of its own would be checked as a bus.
    /// </summary>
    bool IsKnown(in SoundAction action) => action.Verb switch
    {
        SoundVerb.Play or SoundVerb.Stop or SoundVerb.Pause or SoundVerb.Resume => events.Contains(action.Target),
        SoundVerb.State => states.Contains($"{action.Target}-{action.Value}"),
        SoundVerb.Switch => switches.Contains(action.Target),
        SoundVerb.Set => parameters.Contains(action.Target),
        SoundVerb.Music => action.Target.Length == 0 || pieces.Contains(action.Target),
        _ => buses.Contains(action.Target),
    };

    /// <summary>Checks the cells of a table. Tables of other subjects may have columns with sounds, too.</summary>
    void CheckTable(string path, string text, bool isOfSounds, IOutput output)
    {
        List<string> columns = [];
        foreach (var (line, cells) in Csv.Read(text))
        {
            // The first row holds the column names. A table of another subject without a sound
            // column is left here, before its rows are checked.
            if (columns.Count == 0)
            {
                columns = cells;
                if (!isOfSounds && !columns.Exists(IsSound))
                    return;
                continue;
            }
            for (var i = 0; i < cells.Count; i++)
            {
                if (others.Contains(columns[i]) || !isOfSounds && !IsSound(columns[i]))
                    continue;
                // A cell can hold several names: "A|B" checks A and B, and an empty cell checks
                // nothing.
                foreach (var name in cells[i].Split('|', StringSplitOptions.RemoveEmptyEntries))
                {
                    // The column name selects the set, and whatever matches no prefix or name here
                    // counts as a sound event. Cells under "state_" must hold the joined form,
                    // such as "mode-calm".
                    var (known, kind) = columns[i].StartsWith("rTPC_", StringComparison.Ordinal) ? (parameters, "parameter")
                        : columns[i].StartsWith("state_", StringComparison.Ordinal) ? (states, "state")
                        : columns[i] == "switchGroupName" ? (switches, "switch") : (events, "sound event");
                    if (!known.Contains(name))
                        output.Fault(path, line, $"no sound bank contains the {kind} '{name}'");
                }
            }
        }
    }

    /// <summary>Checks that there is a sample of each voice that players can choose.</summary>
    void CheckVoices(IOutput output)
    {
        var names = Rows("AudioUI.csv");
        // The start of the names comes from the first row below the header. With the start
        // "Voice", a cell "Calm" needs the event "Voice_Calm". The header and first column of the
        // voice table are skipped.
        var sample = names[1].Cells[names[0].Cells.IndexOf(VoiceSample)];
        foreach (var (line, cells) in Rows(Voices).Skip(1))
            foreach (var voice in cells.Skip(1).Where(voice => !events.Contains($"{sample}_{voice}")))
                output.Fault($"{Tables}/{Voices}", line, $"no sound bank contains the sound event '{sample}_{voice}'");

        (int Line, List<string> Cells)[] Rows(string table) =>
            [.. Csv.Read(File.ReadAllText(Path.Combine(root, "content", Tables, table)))];
    }

    /// <summary>
    /// The two endings differ in case: "openAudio", "audio" and "openSound" match, but "sound"
    /// doesn't.
    /// </summary>
    static bool IsSound(string column) =>
        column.EndsWith("audio", StringComparison.OrdinalIgnoreCase) || column.EndsWith("Sound", StringComparison.Ordinal);

    /// <summary>
    /// Finds only names written as a plain literal right after the bracket; variables and
    /// interpolated strings aren't seen. A new method that plays sounds must be added here to be
    /// checked. The last quote is joined on because a raw literal on one line can't end with one.
    /// </summary>
    [GeneratedRegex("""(?:Play(?:2DAudio|3DAudioAt\w*|Music|AmbientSound|IfNamed)|Mixer\.Post)\("([^"]+)""" + "\"")]
    private static partial Regex Named();
}
