namespace Veyra.Server.World;

/// What stands in the street where a goal is, by rows of the table LegendInfo: a ring on the ground, and the hoops of a track.
enum MarkSign { Ring = 51, Turn, Finish, Ahead }
