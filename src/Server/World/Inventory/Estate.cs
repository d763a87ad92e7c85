namespace Veyra.Server.World;

/// <summary>What a role owns now. All who need it at a time have the same one in hand, and only Ledger changes it.</summary>
sealed class Estate(Goods goods)
{
    internal Goods Goods { get; set; } = goods;
}
