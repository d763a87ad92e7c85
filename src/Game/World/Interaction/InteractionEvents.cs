using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// What the things around the player offer him, and what he does with them.
public static class InteractionEvents
{
    /// PlayerNewInteractComp.Offers is another list now.
    public static readonly Event OffersChanged = new("InteractionOffersChanged");

    /// The server has agreed to a command that needs no more: what opens a screen begins here.
    public static readonly Event<ThingOffer> Done = new("InteractionDone");

    /// <summary>The player doesn't get what was chosen: the server has refused it, or something is in the way when there is no
    /// error.</summary>
    public static readonly Event<ErrorData?> Failed = new("InteractionFailed");

    /// He must win a key game of this kind.
    public static readonly Event<ConfigEnum.InteractType> GameBegins = new("InteractionGameBegins");
    public static readonly Event<GatherGame> GatherBegins = new("InteractionGatherBegins");
    public static readonly Event GameEnds = new("InteractionGameEnds");
    public static readonly Event GameWon = new("InteractionGameWon");

    /// The gauge of quick presses: from, to (of 100), and the seconds that it takes.
    public static readonly Event<float, float, float> QteContinuousProgress = new("QteContinuousProgress");

    /// How far a long press has come, up to 1.
    public static readonly Event<float> QteHoldProgress = new("QteHoldProgress");

    /// A press came when the game was won already.
    public static readonly Event QteFinish = new("QteFinish");
}
