using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// One thing that can be done with an object: a command of the server, or a seat to take.
public readonly record struct ThingOffer(NetObject Thing, CommandDisplayInfo? Command, InteractTransitionAssetItem? Seat);
