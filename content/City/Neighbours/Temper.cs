namespace City.Neighbours;

/// <summary>How a neighbour reacts to others. The server has the same values in this order.</summary>
enum Temper { Shy, Calm, Grumpy, Tough, Proud }
