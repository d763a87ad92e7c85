namespace Veyra.Rules.Inventory;

/// <summary>Items that the rules name, by their rows in the table Item.</summary>
public static class ItemNumbers
{
    /// <summary>Money, and the tool that mends a vehicle.</summary>
    public const int Cash = 10000, RepairTool = 36000110;
}
