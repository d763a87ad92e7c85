namespace Engine.Input;

/// <summary>Tells whether a key or button belongs to some actions alone, so that the others don't hear it.</summary>
sealed class ControlOwnership
{
    bool wasDown;

    internal bool IsOwned { get; private set; }

    /// <summary>
    /// Gives the control to the actions that want it alone, or back to all. A control that is held goes back when it is released, so that
    /// it doesn't act twice.
    /// </summary>
    internal void Update(bool isWanted, bool isDown)
    {
        IsOwned = isWanted || IsOwned && wasDown && isDown;
        wasDown = isDown;
    }
}
