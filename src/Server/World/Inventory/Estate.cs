namespace Veyra.Server.World;

/// <summary>Refers to the current goods of a role. All features share one instance for each role; only Ledger changes it.</summary>
sealed class Estate(Goods goods)
{
    internal Goods Goods { get; set; } = goods;
}
