namespace City.Neighbours;

/// How somebody takes it. The server has the same ones in this order.
enum Temper { Shy, Calm, Grumpy, Tough, Proud }
