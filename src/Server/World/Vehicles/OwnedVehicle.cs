using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>A vehicle that a player owns, wherever it stands.</summary>
/// <param name="Number">Number that no other vehicle has.</param>
/// <param name="Kind">The row of the table VehicleBase.</param>
/// <param name="Product">The row of the table VehicleProduct, or 0 if nobody sells such vehicles.</param>
sealed record OwnedVehicle(uint Number, int Kind, int Product)
{
    public string Plate { get; init; } = "";

    /// <summary>Colours as 24-bit RGB numbers.</summary>
    public ImmutableArray<int> Colors { get; init; } = [];

    /// <summary>Mounted parts, as rows of the table VehicleAppendix.</summary>
    public ImmutableArray<int> Parts { get; init; } = [];

    /// <summary>Null if the vehicle is undamaged.</summary>
    public VehicleDamage? Damage { get; init; }

    /// <summary>Row of the table House to whose garage the vehicle belongs.</summary>
    public int House { get; init; }

    /// <summary>Space in the garage of <see cref="House"/>: a row of the table GarageSpot.</summary>
    public int Spot { get; init; }

    internal bool IsWreck => Damage is { IsWreck: true };
}
