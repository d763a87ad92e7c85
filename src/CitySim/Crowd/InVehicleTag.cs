namespace CitySim.Crowd;

/// <summary>On while a person is inside a vehicle that the game moves. Drivers then only see the vehicle.</summary>
public struct InVehicleTag : IEnableable;
