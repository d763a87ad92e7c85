namespace Veyra.Rules.Inventory;

/// <summary>Rows of the table Item for items with special rules.</summary>
public static class ItemNumbers
{
    /// <summary>The item that stands for money.</summary>
    public const int Cash = 10000;

    /// <summary>The tool that repairs vehicles.</summary>
    public const int RepairTool = 36000110;
}
