namespace Veyra.World.Vehicles;

/// What a template is. The tables count otherwise: see ConfigEnum.VehicleType.
public enum VehicleType { Car, Boat, Motorcycle, Aircraft, Helicopter, Bicycle, Trailer }
