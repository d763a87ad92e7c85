using Veyra.Config;

namespace Veyra.World.Interaction.Seats;

/// <summary>The character on a seat, as the seat sees and controls it.</summary>
public interface ISeated
{
    /// <summary>True if the camera sees the user from the front, so that left and right are swapped on the screen.</summary>
    bool IsSeenFromFront { get; }

    /// <summary>Asks the server for permission to perform the action at a place of the seat. Other players then see the action.</summary>
    Task<bool> Ask(ConfigEnum.ActionType action, int place);

    /// <summary>Plays the action's animation and calls <paramref name="atEnd"/> after it, or at once if there is none.</summary>
    void Play(ConfigEnum.ActionType action, Action atEnd);

    /// <summary>Makes the character get up from the seat.</summary>
    void Leave();
}
