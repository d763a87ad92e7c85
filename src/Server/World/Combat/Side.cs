namespace Veyra.Server.World;

/// With whom somebody of the city fights. Rivals shoot at players and at those who are with them, and the other way round.
enum Side { Nobodys, Players, Rivals }
