namespace People.Wardrobe;

/// Colours that each person has of their own, by the slot of the palette.
static class Slot
{
    internal const byte Skin = 1, Hair = 2, Top = 3, Trim = 4, Bottom = 5, Shoes = 6, Soles = 7;
}
