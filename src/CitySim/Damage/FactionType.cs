namespace CitySim.Damage;

/// To whom somebody or something belongs.
[Flags]
public enum FactionType { None, Player = 1, City = 2, Mafia = 4, All = 7 }
