using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A vehicle that somebody owns, wherever it stands.</summary>
/// <param name="Number">No other vehicle has it.</param>
/// <param name="Kind">The row of the table VehicleBase.</param>
/// <param name="Product">The row of the table VehicleProduct, or 0 if nobody sells such vehicles.</param>
sealed record OwnedVehicle(uint Number, int Kind, int Product)
{
    public string Plate { get; init; } = "";

    /// <summary>Each as red, green and blue of eight bits.</summary>
    public ImmutableArray<int> Colors { get; init; } = [];

    /// <summary>Rows of the table VehicleAppendix.</summary>
    public ImmutableArray<int> Parts { get; init; } = [];

    /// <summary>Null if it is as new.</summary>
    public VehicleDamage? Damage { get; init; }

    /// <summary>The row of the table House to whose garage it belongs.</summary>
    public int House { get; init; }

    /// <summary>Its space there: a row of the table GarageSpot.</summary>
    public int Spot { get; init; }

    internal bool IsWreck => Damage is { IsWreck: true };
}
