namespace Veyra.World.Vehicles;

/// <summary>The type of a vehicle's template. The tables use another list, <see cref="Config.ConfigEnum.VehicleType"/>.</summary>
public enum VehicleType { Car, Boat, Motorcycle, Aircraft, Helicopter, Bicycle, Trailer }
