using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// With what somebody drives in a match. Base tells the looks of his own car, Rent what a lent one costs; null for neither.
sealed record Ride(int Kind, VehicleBaseInfo? Base = null, Cost? Rent = null);
