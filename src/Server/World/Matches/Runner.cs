using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>A player in a loot run.</summary>
sealed class Runner(ulong account, ulong role)
{
    internal ulong Account => account;

    internal ulong Role => role;

    /// <summary>Treasures that the player has handed in, and can't lose any more.</summary>
    internal List<Heap> Locker { get; } = [];

    /// <summary>Value of the treasures that the player carries or has in the trunk. They can still be lost.</summary>
    internal int Carried { get; set; }

    /// <summary>The goods for which Carried was computed.</summary>
    internal Goods? Counted { get; set; }

    /// <summary>The player's goods from before the run; null until the player has entered it.</summary>
    internal Goods? Before { get; set; }

    internal PlaySettleResult Result { get; set; }

    /// <summary>Result of the player's run; null before its end.</summary>
    internal TreasureSelfState? End { get; set; }

    /// <summary>
    /// The <see cref="Citizen"/> to whom the result was sent. A player who reconnects gets a new Citizen, who needs the result again.
    /// </summary>
    internal Citizen? Reader { get; set; }

    /// <summary>The floor on which the player is, as a row of the table TreasureFloor.</summary>
    internal int Floor { get; set; }

    /// <summary>True once the player has loaded the scene.</summary>
    internal bool HasCome { get; set; }

    /// <summary>Place that the player's map marks; null for none.</summary>
    internal Vector3? Mark { get; set; }

    /// <summary>Time since which the player has been standing in the ring, in seconds on the server's clock; null outside of it.</summary>
    internal double? InRingSince { get; set; }

    /// <summary>Time since which the player has been offline, in seconds on the server's clock; null while online.</summary>
    internal double? AwaySince { get; set; }
}
