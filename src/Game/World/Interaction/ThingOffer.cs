using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>One possible interaction with an object: either a command or a seat to take.</summary>
public readonly record struct ThingOffer(NetObject Thing, CommandDisplayInfo? Command, InteractTransitionAssetItem? Seat);
