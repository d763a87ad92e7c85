namespace Engine.Sound.Mixing;

/// A sound that an event started, and what moves and changes it.
sealed class MixedSound
{
    internal string Name { get; set; } = "";

    internal SoundDesign Design { get; set; } = null!;

    internal Posting Posting { get; set; } = null!;

    /// While it isn't there, the sound waits for it.
    internal SoundTakes? Waits { get; set; }

    /// Also while it still waits.
    internal bool IsPaused { get; set; }

    /// When it reaches the ear.
    internal double Since { get; set; }

    internal PlayingSound Playing { get; set; }

    /// Where it is when it is on no thing. With several places it is heard from the nearest.
    internal List<Vector3> Places { get; } = [];

    /// By chance, so that no two are alike.
    internal float Volume { get; set; }

    internal float Pitch { get; set; }

    internal float From { get; set; }

    internal SceneObject? Object => Posting.Object;
}
