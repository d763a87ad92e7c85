namespace Veyra.Server.World;

/// <summary>
/// The side on which a person of the city fights. Rivals and players' companions shoot at each other; rivals also shoot at players.
/// </summary>
enum Side { Nobodys, Players, Rivals }
