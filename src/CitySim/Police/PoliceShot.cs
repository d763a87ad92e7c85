namespace CitySim.Police;

/// An officer has fired at the player, and may have hit him.
public readonly record struct PoliceShot(Vector3 Muzzle, Vector3 Target, bool Hits);
