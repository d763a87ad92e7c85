namespace People.Wardrobe;

/// <summary>Slots of the colours in which people differ.</summary>
static class Slot
{
    internal const byte Skin = 1, Hair = 2, Top = 3, Trim = 4, Bottom = 5, Shoes = 6, Soles = 7;
}
