namespace Engine.Sound.Mixing;

/// An event that was posted. Its end is told once, when all that it started is over.
sealed class Posting
{
    internal uint Id { get; set; }

    internal SceneObject? Object { get; set; }

    internal Action? Ended { get; set; }

    /// Sounds that still play or load.
    internal int Left { get; set; }
}
