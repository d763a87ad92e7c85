using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>Events about the objects that the player can use.</summary>
public static class InteractionEvents
{
    /// <summary>Sent when <see cref="PlayerNewInteractComp.Offers"/> has changed.</summary>
    public static readonly Event OffersChanged = new("InteractionOffersChanged");

    /// <summary>Sent when the server has accepted a command that needs no further steps, for example one that opens a screen.</summary>
    public static readonly Event<ThingOffer> Done = new("InteractionDone");

    /// <summary>Sent when an interaction fails. The error is null if an obstacle is in the way, otherwise it is the server's.</summary>
    public static readonly Event<ErrorData?> Failed = new("InteractionFailed");

    /// <summary>Sent when the player has to win a key game of this type.</summary>
    public static readonly Event<ConfigEnum.InteractType> GameBegins = new("InteractionGameBegins");
    public static readonly Event<GatherGame> GatherBegins = new("InteractionGatherBegins");
    public static readonly Event GameEnds = new("InteractionGameEnds");
    public static readonly Event GameWon = new("InteractionGameWon");

    /// <summary>
    /// The gauge of a game with quick presses changes: old value, new value (both up to 100), and seconds for the animation.
    /// </summary>
    public static readonly Event<float, float, float> QteContinuousProgress = new("QteContinuousProgress");

    /// <summary>Progress of a long press, from 0 to 1.</summary>
    public static readonly Event<float> QteHoldProgress = new("QteHoldProgress");

    /// <summary>
    /// Sent when the player presses or releases the key of a key game that is already won. The buttons of the game then stop reacting.
    /// </summary>
    public static readonly Event QteFinish = new("QteFinish");
}
