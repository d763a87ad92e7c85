using Veyra.Config;

namespace Veyra.World.Interaction.Seats;

/// What a seat needs of the one who sits on it.
public interface ISeated
{
    /// One looks into his face, so his left is on the right of the screen.
    bool IsSeenFromFront { get; }

    /// Whether the server lets him do this on this place of the seat. The others see it then.
    Task<bool> Ask(ConfigEnum.ActionType action, int place);

    /// What has no movement is over at once.
    void Play(ConfigEnum.ActionType action, Action atEnd);

    /// He stands again.
    void Leave();
}
