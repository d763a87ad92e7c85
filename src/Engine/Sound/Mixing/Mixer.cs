namespace Engine.Sound.Mixing;

/// <summary>
/// Plays sounds by events. An event is a name with a list of actions, which designers define in sound banks. Main thread only.
/// </summary>
public static partial class Mixer
{
    /// <summary>Seconds after which a short sound is dropped, because it no longer matches the picture.</summary>
    const double LatestStart = 0.15;

    /// <summary>Speed of sound in metres per second.</summary>
    const float SpeedOfSound = 340;

    /// <summary>Distance in metres within which sounds aren't delayed.</summary>
    const float Beside = 20;

    /// <summary>Distance in metres over which air absorbs half of the high frequencies.</summary>
    const float Air = 90;

    /// <summary>Distance in metres within which two positions count as the same.</summary>
    const float OnePlace = 4;

    /// <summary>Number of frames between two updates of an inaudible sound.</summary>
    const int SeldomFrames = 9;

    static readonly List<MixedSound> playing = [];
    static readonly Stack<MixedSound> spareSounds = [];
    static readonly Stack<Posting> sparePostings = [];
    static readonly HashSet<string> faults = new(StringComparer.OrdinalIgnoreCase);
    static uint lastId;

    static Mixer() => Sounds.Updating += Update;

    /// <summary>Number of sounds started by events, without music.</summary>
    public static int PlayingCount => playing.Count;

    /// <summary>
    /// Posts an event and returns its id, or 0 if it is unknown. A sound on an object follows it. With several positions it is played at
    /// the one nearest to the listener, and without any it has no direction. <paramref name="from"/> is the start time in seconds.
    /// <paramref name="ended"/> is called exactly once at the start of a frame after everything has ended, for any reason.
    /// </summary>
    public static uint Post(string name, SceneObject? on = null, Action? ended = null, ReadOnlySpan<Vector3> at = default, float from = 0)
    {
        if (!events.TryGetValue(name, out var actions))
        {
            Fault("event", name);
            Tell(ended);
            return 0;
        }
        var posting = NewPosting(on, ended);
        var id = posting.Id;
        // Starts at 1 instead of 0, so that the posting can't end before all of its actions have run.
        posting.Left = 1;
        foreach (var action in actions)
            if (action.Verb == SoundVerb.Play)
                Play(action.Target, posting, at, from);
            else if (action.Verb == SoundVerb.Music)
                PlayMusic(action.Target, posting);
            else
                Do(action, posting.Object);
        Finish(posting);
        return id;
    }

    /// <summary>Plays generated samples with the settings of a sound. The sound needs no clip.</summary>
    public static uint Play(string name, ISampleSource source, SceneObject? on = null, Action? ended = null)
    {
        if (!designs.TryGetValue(name, out var design))
        {
            Fault("sound", name);
            Tell(ended);
            return 0;
        }
        var posting = NewPosting(on, ended);
        var sound = Add(name, design, posting, default, 0);
        sound.Playing = Sounds.Play(source, SettingsOf(sound));
        return posting.Id;
    }

    public static bool IsPlaying(uint id)
    {
        foreach (var sound in playing)
            if (sound.Posting.Id == id)
                return true;
        return false;
    }

    /// <summary>Returns true if the object is playing a sound of this event.</summary>
    public static bool IsPlaying(string name, SceneObject? on)
    {
        if (!events.TryGetValue(name, out var actions))
            return false;
        foreach (var action in actions)
            if (action.Verb == SoundVerb.Play)
                foreach (var sound in playing)
                    if (sound.Object == on && sound.Name.Equals(action.Target, StringComparison.OrdinalIgnoreCase)
                        && !sound.Playing.IsEnding)
                        return true;
        return false;
    }

    /// <summary>Stops all sounds of this event, on one object or everywhere.</summary>
    public static void Stop(string name, SceneObject? on = null, float seconds = 0.2f) => ForEvent(name, on, SoundVerb.Stop, seconds);

    public static void Pause(string name, SceneObject? on = null, float seconds = 0.2f) => ForEvent(name, on, SoundVerb.Pause, seconds);

    public static void Resume(string name, SceneObject? on = null, float seconds = 0.2f) => ForEvent(name, on, SoundVerb.Resume, seconds);

    public static void Stop(uint id, float seconds = 0.2f)
    {
        foreach (var sound in playing)
            if (sound.Posting.Id == id)
                Change(sound, SoundVerb.Stop, seconds);
    }

    public static void StopAll(SceneObject on, float seconds = 0.2f)
    {
        foreach (var sound in playing)
            if (sound.Object == on)
                Change(sound, SoundVerb.Stop, seconds);
    }

    /// <summary>Jumps to a time in seconds from the start of the sound.</summary>
    public static void Seek(uint id, float seconds)
    {
        foreach (var sound in playing)
            if (sound.Posting.Id == id)
            {
                sound.From = seconds;
                sound.Playing.Seek(seconds);
            }
    }

    static void ForEvent(string name, SceneObject? on, SoundVerb verb, float seconds)
    {
        if (!events.TryGetValue(name, out var actions))
        {
            Fault("event", name);
            return;
        }
        foreach (var action in actions)
            if (action.Verb == SoundVerb.Play)
                ForSound(action.Target, on, verb, seconds);
            else if (action.Verb == SoundVerb.Music)
                ForMusic(action.Target, verb, seconds);
    }

    static void ForSound(string name, SceneObject? on, SoundVerb verb, float seconds)
    {
        foreach (var sound in playing)
            if (sound.Name.Equals(name, StringComparison.OrdinalIgnoreCase) && (on is null || sound.Object == on))
                Change(sound, verb, seconds);
    }

    static void Change(MixedSound sound, SoundVerb verb, float seconds)
    {
        sound.IsPaused = verb == SoundVerb.Pause;
        if (verb == SoundVerb.Pause)
            sound.Playing.Pause(seconds);
        else if (verb == SoundVerb.Resume)
            sound.Playing.Resume(seconds);
        else
        {
            sound.Playing.Stop(seconds);
            sound.Waits = null;
        }
    }

    static void Do(in SoundAction action, SceneObject? on)
    {
        switch (action.Verb)
        {
            case SoundVerb.Stop or SoundVerb.Pause or SoundVerb.Resume:
                ForSound(action.Target, on, action.Verb, action.Seconds(0.2f));
                break;
            case SoundVerb.StopBus or SoundVerb.PauseBus or SoundVerb.ResumeBus:
                var verb = action.Verb - SoundVerb.StopBus + SoundVerb.Stop;
                foreach (var sound in playing)
                    if (IsWithin(sound.Design.Bus, action.Target))
                        Change(sound, verb, action.Seconds(0.2f));
                break;
            case SoundVerb.Mute or SoundVerb.Unmute:
                BusOf(action.Target).IsMuted = action.Verb == SoundVerb.Mute;
                break;
            case SoundVerb.State:
                SetState(action.Target, action.Value);
                break;
            case SoundVerb.Switch:
                SetSwitch(action.Target, action.Value, on);
                break;
            case SoundVerb.Set:
                SetParameter(action.Target, float.Parse(action.Value, System.Globalization.CultureInfo.InvariantCulture), on,
                    action.Seconds(0));
                break;
        }
    }

    static void Play(string name, Posting posting, ReadOnlySpan<Vector3> at, float from)
    {
        if (!designs.TryGetValue(name, out var design))
        {
            Fault("sound", name);
            return;
        }
        if (!MakeRoom(design, posting.Object, at))
            return;
        var takes = TakesOf(ClipOf(name, design, posting.Object));
        if (takes.IsMissing)
            return;
        var sound = Add(name, design, posting, at, from);
        sound.Waits = takes;
        if (design.Travels && PlaceOf(sound) is { } place)
            sound.Since += MathF.Max(Vector3.Distance(place, Sounds.ListenerPosition) - Beside, 0) / SpeedOfSound;
        Start(sound);
    }

    static Posting NewPosting(SceneObject? on, Action? ended)
    {
        var posting = sparePostings.Count > 0 ? sparePostings.Pop() : new Posting();
        posting.Id = ++lastId == 0 ? ++lastId : lastId;
        posting.Object = on.Alive();
        posting.Ended = ended;
        posting.Left = 0;
        return posting;
    }

    static MixedSound Add(string name, SoundDesign design, Posting posting, ReadOnlySpan<Vector3> at, float from)
    {
        var sound = spareSounds.Count > 0 ? spareSounds.Pop() : new MixedSound();
        sound.Name = name;
        sound.Design = design;
        sound.Posting = posting;
        sound.Places.Clear();
        sound.Places.AddRange(at);
        sound.From = from;
        sound.Since = Time.UnscaledNow;
        sound.Volume = MathF.Pow(10, (design.Volume + design.Vary * Spread()) / 20);
        sound.Pitch = 1 + design.Pitch / 100 * Spread();
        sound.Waits = null;
        sound.IsPaused = false;
        sound.Playing = default;
        posting.Left++;
        playing.Add(sound);
        return sound;

        static float Spread() => 2 * Random.Shared.NextSingle() - 1;
    }

    static string ClipOf(string name, SoundDesign design, SceneObject? thing) =>
        design.Switch != null && switches.Get(design.Switch, thing) is { } value && design.Cases.TryGetValue(value.Name, out var clip)
            ? clip : design.Clip ?? name;

    /// <summary>
    /// Checks the limits for a sound. Returns false if the sound must not start, because a loop is already playing or a similar sound has
    /// just started. If there are too many short sounds, the oldest is stopped.
    /// </summary>
    static bool MakeRoom(SoundDesign design, SceneObject? thing, ReadOnlySpan<Vector3> at)
    {
        var (onThing, all) = (design.Limit[0], design.Limit[1]);
        if (onThing + all == 0 && design.Rest == 0)
            return true;
        MixedSound? oldest = null, oldestThere = null;
        foreach (var sound in playing)
        {
            var isSame = sound.Design == design;
            if (!isSame && (design.Family == null || sound.Design.Family != design.Family)
                || sound.Waits == null && !sound.Playing.IsPlaying || sound.Playing.IsEnding)
                continue;
            var isThere = sound.Object == thing
                && (at.IsEmpty || sound.Places.Count == 0 || Vector3.Distance(at[0], sound.Places[0]) < OnePlace);
            if (isThere && Time.UnscaledNow - sound.Since < design.Rest)
                return false;
            if (!isSame)
                continue;
            all--;
            oldest ??= sound;
            if (!isThere)
                continue;
            onThing--;
            oldestThere ??= sound;
        }
        var leaves = design.Limit[0] > 0 && onThing <= 0 ? oldestThere : design.Limit[1] > 0 && all <= 0 ? oldest : null;
        if (leaves != null && design.Loop)
            return false;
        if (leaves != null)
            Change(leaves, SoundVerb.Stop, 0.03f);
        return true;
    }

    /// <summary>Starts the sound as soon as its clip is loaded. A damaged clip is skipped.</summary>
    static void Start(MixedSound sound)
    {
        if (!sound.Waits!.IsLoaded || Time.UnscaledNow < sound.Since)
            return;
        var clip = sound.Waits.Next();
        sound.Waits = null;
        if (clip != null)
        {
            var fadeIn = sound.Design.Loop ? sound.Design.Fade : 0;
            sound.Playing = Sounds.Play(clip, SettingsOf(sound) with { From = sound.From, FadeIn = fadeIn });
        }
        if (sound.IsPaused)
            sound.Playing.Pause();
    }

    static SoundSettings SettingsOf(MixedSound sound)
    {
        var design = sound.Design;
        var (volume, pitch, clearness) = (sound.Volume, sound.Pitch, 1f);
        if (design.VolumeBy.Count > 0)
            foreach (var (name, curve) in design.VolumeBy)
                volume *= curve.Evaluate(GetParameter(name, sound.Object));
        if (design.PitchBy.Count > 0)
            foreach (var (name, curve) in design.PitchBy)
                pitch *= curve.Evaluate(GetParameter(name, sound.Object));
        if (design.ClearBy.Count > 0)
            foreach (var (name, curve) in design.ClearBy)
                clearness *= curve.Evaluate(GetParameter(name, sound.Object));
        var place = PlaceOf(sound);
        if (design.Travels && place is { } from)
            clearness *= Air / (Air + Vector3.Distance(from, Sounds.ListenerPosition));
        return new SoundSettings
        {
            Volume = volume, Pitch = pitch, Clearness = clearness, IsLooping = design.Loop,
            Position = place, FullWithin = design.Near,
            HeardWithin = design.Far, Priority = design.Priority, Group = BusOf(design.Bus).Group,
        };
    }

    static Vector3? PlaceOf(MixedSound sound)
    {
        if (sound.Design.Flat)
            return null;
        if (sound.Places.Count == 0)
            return sound.Object.Alive()?.Transform.Position ?? sound.Playing.Settings.Position;
        var nearest = sound.Places[0];
        foreach (var place in sound.Places)
            if (Vector3.DistanceSquared(place, Sounds.ListenerPosition) < Vector3.DistanceSquared(nearest, Sounds.ListenerPosition))
                nearest = place;
        return nearest;
    }

    static void Update()
    {
        Yield();
        UpdateValues();
        UpdateMusic();
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var sound = playing[i];
            var started = sound.Playing;
            if (sound.Waits != null)
            {
                var isGone = sound.Object is { IsDestroyed: true };
                if (!isGone && (!sound.Waits.IsLoaded || Time.UnscaledNow < sound.Since))
                    continue;
                if (!isGone && (sound.Design.Loop || Time.UnscaledNow - sound.Since < LatestStart))
                    Start(sound);
                else
                    sound.Waits = null;
                started = sound.Playing;
            }
            if (!started.IsPlaying)
            {
                playing.RemoveAt(i);
                Finish(sound.Posting);
                spareSounds.Push(sound);
            }
            else if (sound.Object is { IsDestroyed: true } && sound.Design.Loop && !started.IsEnding)
                started.Stop(0.1f);
            else if (started.IsHeard || (Time.Frame + i) % SeldomFrames == 0)
                started.Settings = SettingsOf(sound);
        }
    }

    static void Finish(Posting posting)
    {
        if (--posting.Left > 0)
            return;
        Tell(posting.Ended);
        posting.Ended = null;
        posting.Object = null;
        sparePostings.Push(posting);
    }

    static void Tell(Action? ended)
    {
        if (ended != null)
            GameLoop.Current.MainThread.Post(static told => ((Action)told!)(), ended);
    }

    /// <summary>Logs an unknown name once. Does nothing before the first bank is loaded.</summary>
    static void Fault(string kind, string name)
    {
        if (banks.Count > 0 && faults.Add($"{kind} {name}"))
            Log.Warning($"No sound bank contains the {kind} '{name}'.");
    }
}
