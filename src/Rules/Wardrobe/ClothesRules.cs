namespace Veyra.Rules.Wardrobe;

/// <summary>Who can wear what.</summary>
public static class ClothesRules
{
    /// <summary>Tells whether a part fits a body. Parts of gender 0 fit everybody.</summary>
    public static bool Fits(AvatarPart part, int gender) => part.gender == 0 || part.gender == gender;
}
