namespace Engine.Sound.Mixing;

/// <summary>A sound that was started by an event, with the values that change it.</summary>
sealed class MixedSound
{
    internal string Name { get; set; } = "";

    internal SoundDesign Design { get; set; } = null!;

    internal Posting Posting { get; set; } = null!;

    /// <summary>The clips for which the sound waits; null once it has started.</summary>
    internal SoundTakes? Waits { get; set; }

    /// <summary>True if the sound is paused. It may not have started yet.</summary>
    internal bool IsPaused { get; set; }

    /// <summary>Time at which the sound reaches the listener.</summary>
    internal double Since { get; set; }

    internal PlayingSound Playing { get; set; }

    /// <summary>Positions of a sound without an object. It is played at the one nearest to the listener.</summary>
    internal List<Vector3> Places { get; } = [];

    /// <summary>Random factor for the volume, which varies repeated sounds. <see cref="Pitch"/> is varied too.</summary>
    internal float Volume { get; set; }

    internal float Pitch { get; set; }

    internal float From { get; set; }

    internal SceneObject? Object => Posting.Object;
}
