namespace Engine.Sound.Mixing;

/// <summary>An event that was posted. Its callback is called once, when everything that it started has ended.</summary>
sealed class Posting
{
    internal uint Id { get; set; }

    internal SceneObject? Object { get; set; }

    internal Action? Ended { get; set; }

    /// <summary>Number of sounds that are still loading or playing.</summary>
    internal int Left { get; set; }
}
