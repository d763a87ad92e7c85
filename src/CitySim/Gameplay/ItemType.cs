namespace CitySim.Gameplay;

/// <summary>Kind of an item that lies in the city. The player keeps only weapons; other items just disappear when taken.</summary>
public enum ItemType { Default, Weapon }
