/*
 * Builds the lists of piece names that dress the crowd, one list for a person. Of walks the
 * outfits of one sex in order, draws a face for each from a generator with a fixed seed, and adds
 * extras by position. Last it appends an armed copy of the final outfit, so 22 outfits give 23
 * people. The face names must match those that FaceMaker.Pieces yields.
 */
using People.Faces;

namespace People.Crowd;

/// <summary>
/// The pedestrians: hair or hat and clothes of each, from the wardrobe of players, with a matching face. The last one is a police officer
/// with a gun.
/// </summary>
static class Strangers
{
    /// <summary>
    /// The last outfit is the one that Of arms, so new outfits belong before it.
    /// </summary>
    static readonly string[] men =
    [
        "ShortHair Hoodie Trousers", "Quiff Polo Trousers", "Curls StripedShirt Shorts", "Buzz Gilet Joggers", "SidePart Jacket Trousers",
        "ShortHair Coat Trousers", "Beanie Buzz Hoodie Shorts", "Beanie Buzz Jacket Trousers", "Cap Buzz Shirt Shorts",
        "Crest Jacket Trousers Boots", "Quiff Hoodie Joggers", "SidePart Coat Trousers", "Curls CheckedShirt Trousers",
        "Buzz TankTop Shorts", "Ponytail RollNeck Trousers", "SidePart CheckedShirt Shorts", "Curls Raincoat Trousers Boots",
        "Quiff StripedShirt Trousers", "Buzz Polo Shorts", "ShortHair Shirt Joggers", "Long RollNeck WideTrousers",
        "Cap Buzz BadgeShirt Trousers",
    ];

    /// <summary>
    /// Boots must be the last word of an outfit, because Of checks only the end of the text before
    /// it adds shoes.
    /// </summary>
    static readonly string[] women =
    [
        "Bob Hoodie Joggers", "Bun Shirt Skirt", "Long StripedShirt WideTrousers", "Ponytail Jacket Trousers", "Bob Coat Trousers Boots",
        "Long Dress", "Curls TankTop Shorts", "Long Coat PleatedSkirt", "Bob Jacket Skirt", "Beanie Long Coat Trousers",
        "Braids StripedShirt PleatedSkirt", "Ponytail Hoodie Shorts", "Bun RollNeck PleatedSkirt", "Curls Raincoat Trousers Boots",
        "Braids CheckedShirt Trousers", "Ponytail Gilet Joggers", "Bun Dress", "Long RollNeck WideTrousers", "ShortHair Polo Trousers",
        "Curls Dress Boots", "Bob TankTop Skirt", "Cap Ponytail BadgeShirt Trousers",
    ];

    /// <summary>Returns the pieces of each person.</summary>
    internal static string[][] Of(Figure figure)
    {
        // The fixed seed repeats the same draws. They follow the order of the outfits, so an
        // inserted outfit or an additional draw changes the faces after it.
        var random = new Random(figure.IsWoman ? 3 : 1);
        var people = (figure.IsWoman ? women : men).Select((clothes, i) => (string[])
        [
            $"Heads/{Any(Forehead.All).Name}/{Any(Jaw.All).Name}", $"Eyes/{Any([.. Features.Eyes.Keys])}",
            $"Brows/{Any([.. Features.Brows.Keys])}", $"Mouths/{Any(["Smile", "Smile", "Calm", "Grin", "Full", "Smirk", "Small"])}",
            $"Noses/{Any(["Button", "Small", "Long", "Broad", "Pointed", "Strong"])}",
            "Hands", .. clothes.EndsWith("Boots", StringComparison.Ordinal) ? (string[])[] : ["Shoes"], .. clothes.Split(' '), .. Extras(i),
        ]).ToArray();
        return [.. people, [.. people[^1], "Pistol"]];

        // Duplicates in a list weigh the draw: Smile stands twice among seven mouths and so has a
        // chance of 2 in 7.
        T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

        IEnumerable<string> Extras(int i)
        {
            if (!figure.IsWoman && i % 3 == 1)
                yield return $"Beards/{Any(["Moustache", "Goatee", "Full", "Full", "Long"])}";
            if (figure.IsWoman && i % 3 == 0)
                yield return $"Earrings/{Any(["Studs", "Hoops", "Drops"])}";
            // Positions 2, 7, 12 and 17 wear glasses; the man at 7 also has a beard, as 7 % 3 is
            // 1.
            if (i % 5 == 2)
                yield return "Glasses";
        }
    }
}
