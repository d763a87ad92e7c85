namespace Veyra.Rules.Wardrobe;

/// <summary>Rules for which clothes fit which body.</summary>
public static class ClothesRules
{
    /// <summary>Returns whether a part fits a gender. Parts of gender 0 fit everybody.</summary>
    public static bool Fits(AvatarPart part, int gender) => part.gender == 0 || part.gender == gender;
}
