using People.Faces;

namespace People.Crowd;

/// Who walks the streets: hair or hat and clothes of each, from the wardrobe of players, with a face that goes with them. The last
/// ones are also worn as uniforms.
static class Strangers
{
    static readonly string[] men =
    [
        "ShortHair Hoodie Trousers", "Quiff Shirt Trousers", "Curls StripedShirt Shorts", "Buzz BadgeShirt Trousers",
        "SidePart Jacket Trousers", "ShortHair Coat Trousers", "Beanie Buzz Hoodie Shorts", "Beanie Buzz Jacket Trousers", "Cap Buzz Shirt Shorts",
        "Crest Jacket Trousers", "Quiff Hoodie Shorts", "SidePart Coat Trousers", "Curls Jacket Trousers",
        "Buzz Hoodie Trousers", "Ponytail StripedShirt Trousers", "SidePart Shirt Shorts", "Curls Coat Trousers",
        "Quiff StripedShirt Trousers", "Buzz Shirt Shorts", "Cap Buzz Jacket Trousers", "Long Hoodie Trousers",
        "Cap Buzz BadgeShirt Trousers",
    ];

    static readonly string[] women =
    [
        "Bob Hoodie Trousers", "Bun Shirt Skirt", "Long StripedShirt Trousers", "Ponytail Jacket Trousers", "Bob Coat Trousers",
        "Bun BadgeShirt Shorts", "Curls Shirt Shorts", "Long Coat Skirt", "Bob Jacket Skirt", "Beanie Long Coat Trousers",
        "Braids StripedShirt Skirt", "Ponytail Hoodie Shorts", "Long Shirt Skirt", "Curls Coat Trousers", "Braids Jacket Trousers",
        "Ponytail BadgeShirt Trousers", "Bun Coat Skirt", "Long Jacket Trousers", "ShortHair Shirt Trousers", "Curls StripedShirt Skirt",
        "Bob StripedShirt Shorts", "Cap Ponytail BadgeShirt Trousers",
    ];

    /// The pieces of each.
    internal static string[][] Of(Figure figure)
    {
        var random = new Random(figure.IsWoman ? 3 : 1);
        return [.. (figure.IsWoman ? women : men).Select((clothes, i) => (string[])
        [
            $"Heads/{Any(Forehead.All).Name}/{Any(Jaw.All).Name}", $"Eyes/{Any([.. Features.Eyes.Keys])}",
            $"Brows/{Any([.. Features.Brows.Keys])}", $"Mouths/{Any(["Smile", "Smile", "Calm", "Grin", "Full", "Smirk", "Small"])}",
            $"Noses/{Any(["Button", "Small", "Long", "Broad", "Pointed", "Strong"])}",
            "Hands", "Shoes", .. clothes.Split(' '), .. Extras(i),
        ])];

        T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

        IEnumerable<string> Extras(int i)
        {
            if (!figure.IsWoman && i % 3 == 1)
                yield return $"Beards/{Any(["Moustache", "Goatee", "Full", "Full", "Long"])}";
            if (figure.IsWoman && i % 3 == 0)
                yield return $"Earrings/{Any(["Studs", "Hoops", "Drops"])}";
            if (i % 5 == 2)
                yield return "Glasses";
        }
    }
}
