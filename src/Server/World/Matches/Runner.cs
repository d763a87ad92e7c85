using Veyra.Protocol;

namespace Veyra.Server.World;

/// Somebody in a loot run.
sealed class Runner(ulong account, ulong role)
{
    internal ulong Account => account;

    internal ulong Role => role;

    /// What he has handed in. That is safe.
    internal List<Heap> Locker { get; } = [];

    /// <summary>What the treasures are worth that this runner carries or has in the trunk. They can still be lost.</summary>
    internal int Carried { get; set; }

    /// <summary>The goods of which Carried tells.</summary>
    internal Goods? Counted { get; set; }

    /// What he owned when he came; null before that.
    internal Goods? Before { get; set; }

    internal PlaySettleResult Result { get; set; }

    /// How it ended for him, and who has read it; null before that.
    internal TreasureSelfState? End { get; set; }

    internal Citizen? Reader { get; set; }

    /// Of the table TreasureFloor.
    internal int Floor { get; set; }

    internal bool HasCome { get; set; }

    /// Where his map leads him; null for nowhere.
    internal Vector3? Mark { get; set; }

    /// Universe time since which he stands in the ring, and since which he is away; null when he doesn't, and isn't.
    internal double? InRingSince { get; set; }

    internal double? AwaySince { get; set; }
}
