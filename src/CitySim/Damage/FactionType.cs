namespace CitySim.Damage;

/// <summary>Sides in a fight.</summary>
[Flags]
public enum FactionType { None, Player = 1, City = 2, Mafia = 4, All = 7 }
