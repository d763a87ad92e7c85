/*
 * Holds the list of people from which homes, rows of a table and hired characters are taken.
 * Everybody joins the handwritten lists with the relatives that Relative derives from names, and
 * All leaves out those in Hired. Static fields are set in the order of the text, so first, names,
 * working, Dancers, Hired and shopkeepers must stay above Everybody, and Everybody above All.
 * RowOf counts from 1 and returns 0 for somebody who isn't in the list. Homes.Find walks through
 * All in its order, so the order also decides who chooses a home first.
 */
namespace City.Neighbours;

/// <summary>
/// All neighbours. The first ones live near the place where players arrive. The others take habits and clothes from them, with a name and a
/// temper of their own.
/// </summary>
static class Cast
{
    /// <summary>
    /// Homes.Find gives the first 24 people of All a home near the arrival, which is the length of
    /// this list, so both must change together. A new entry here also moves the rows of all who
    /// follow and changes whom the relatives take after.
    /// </summary>
    static readonly Neighbour[] first =
    [
        new("Amara", true, Temper.Proud, Habit.Stands, "Bun RollNeck PleatedSkirt Shoes Earrings/Hoops", "Browse", "102|104"),
        new("Bruno", false, Temper.Grumpy, Habit.Stands, "Beanie Buzz Jacket Trousers Boots Beards/Full", "Listen", "102"),
        new("Celia", true, Temper.Calm, Habit.Walks, "Bob StripedShirt WideTrousers Shoes"),
        new("Dmitri", false, Temper.Tough, Habit.Stands, "Buzz TankTop Joggers Shoes Beards/Goatee", "Listen", "101", IsStrong: true),
        new("Edda", true, Temper.Shy, Habit.Sits, "Long Coat Skirt Shoes Glasses", "SitOnBench", "101|103"),
        new("Farid", false, Temper.Calm, Habit.Drives, "Curls CheckedShirt Trousers Shoes Beards/Full"),
        new("Greta", true, Temper.Grumpy, Habit.Stands, "ShortHair Gilet Trousers Boots Earrings/Pearls", "Wait", "102"),
        new("Hugo", false, Temper.Shy, Habit.Walks, "SidePart Hoodie Trousers Shoes Glasses"),
        new("Ines", true, Temper.Tough, Habit.Drives, "Ponytail TankTop Joggers Shoes"),
        new("Jonas", false, Temper.Proud, Habit.Stands, "Quiff Coat Trousers Shoes Beards/Moustache", "Browse", "102|104"),
        new("Kira", true, Temper.Calm, Habit.Stands, "Curls Dress Shoes Earrings/Drops", "Laugh"),
        new("Leon", false, Temper.Calm, Habit.Sits, "ShortHair Polo Shorts Shoes", "SitOnBench"),
        new("Mina", true, Temper.Shy, Habit.Walks, "Braids Hoodie PleatedSkirt Shoes"),
        new("Nuno", false, Temper.Grumpy, Habit.Walks, "Cap Buzz Shirt Shorts Shoes Beards/Whiskers"),
        new("Olga", true, Temper.Proud, Habit.Drives, "Bun Coat Trousers Boots Earrings/Pearls"),
        new("Pavel", false, Temper.Tough, Habit.Stands, "Crest Jacket Joggers Boots", "Wait", "101|102"),
        new("Quinn", true, Temper.Calm, Habit.Stands, "ShortHair BadgeShirt Shorts Shoes", "Wait"),
        new("Rafa", false, Temper.Calm, Habit.Walks, "Ponytail StripedShirt Trousers Shoes Beards/Goatee"),
        new("Selma", true, Temper.Grumpy, Habit.Sits, "Long RollNeck WideTrousers Shoes Glasses", "SitOnBench", "102"),
        new("Tomas", false, Temper.Shy, Habit.Stands, "Curls Raincoat Trousers Boots", "Browse"),
        new("Uma", true, Temper.Tough, Habit.Stands, "Bob Jacket Trousers Boots Earrings/Studs", "Listen", "101", IsStrong: true),
        new("Viktor", false, Temper.Proud, Habit.Walks, "SidePart RollNeck Trousers Shoes Beards/Long"),
        new("Wanda", true, Temper.Calm, Habit.Walks, "Curls CheckedShirt Trousers Shoes"),
        new("Yusuf", false, Temper.Calm, Habit.Stands, "Buzz Gilet Trousers Shoes Beards/Full", "Laugh"),
    ];

    /// <summary>
    /// The index decides whether the person is a woman (even) or a man (odd): Ada has 0 and Boris
    /// 1. A name inserted in the middle would swap this for all names after it. The 36 names fill
    /// the rows 25 to 60, so even a name added at the end moves the rows of the lists behind.
    /// </summary>
    static readonly string[] names =
    [
        "Ada", "Boris", "Carla", "Dario", "Elif", "Finn", "Gina", "Hector", "Ida", "Jakub", "Kaya", "Lars", "Mara", "Nils", "Oona", "Pablo",
        "Rosa", "Stefan", "Thea", "Ugo", "Vera", "Wim", "Xenia", "Yann", "Zora", "Anton", "Bella", "Cem", "Dora", "Emil", "Fatma", "Goran",
        "Hana", "Igor", "Jada", "Karl",
    ];

    /// <summary>The dancers of the club, with the days of the week on which they work; 1 is Monday.</summary>
    internal static readonly (Neighbour Who, string Days)[] Dancers =
    [
        (new("Nova", true, Temper.Proud, Habit.Stands, "Curls Dress Shoes Earrings/Drops", "DanceOn"), "1|3|5|6|7"),
        (new("Ruby", true, Temper.Calm, Habit.Stands, "TankTop PleatedSkirt Ponytail Boots Earrings/Hoops", "DanceOn"), "2|4|5|6|7"),
        (new("Iris", true, Temper.Calm, Habit.Stands, "Bob TankTop WideTrousers Shoes Earrings/Pearls", "DanceOn"), "1|2|3|4|6"),
    ];

    /// <summary>People without a home, who appear when a mission or a match needs them.</summary>
    internal static readonly Neighbour[] Hired =
    [
        new("Guard", false, Temper.Tough, Habit.Stands, "Cap Buzz Jacket Trousers Boots Beards/Full", "Wait"),
        new("Sentry", true, Temper.Tough, Habit.Stands, "Ponytail Gilet Trousers Boots", "Wait"),
        new("Bouncer", false, Temper.Tough, Habit.Stands, "Buzz TankTop Joggers Boots Beards/Goatee", "Listen"),
        new("Lookout", true, Temper.Tough, Habit.Stands, "Bob Raincoat Trousers Boots Glasses", "Wait"),
        new("Crook", false, Temper.Tough, Habit.Stands, "Beanie Buzz Hoodie Joggers Shoes Beards/Whiskers", "Listen"),
        new("Partner", true, Temper.Tough, Habit.Stands, "ShortHair Jacket Trousers Boots Earrings/Studs", "Wait"),
        .. Dancers.Select(static dancer => dancer.Who),
        new("Watchman", false, Temper.Tough, Habit.Stands, "Cap Buzz Gilet Trousers Shoes Beards/Whiskers", "Wait", Health: 50),
    ];

    /// <summary>
    /// Work is compared with the signs of houses that have a room. Who finds such a shop gets a
    /// place there; if none is left, Homes.Find looks for a place by habit, as for the others.
    /// </summary>
    static readonly Neighbour[] working =
    [
        new("Marta", true, Temper.Calm, Habit.Stands, "Bun CheckedShirt Trousers Shoes Glasses", "Wait", Work: "FURNITURE"),
        new("Lola", true, Temper.Proud, Habit.Stands, "Long Dress Shoes Earrings/Drops", "DanceOn", Work: "CLUB"),
    ];

    /// <summary>
    /// Homes.Find removes a shop once somebody has it, so three people with the same sign get three
    /// different shops, in the order of this list. If a shop that needs a keeper is left over, it
    /// throws an exception. A sign therefore needs at least as many people as the plan has such
    /// shops.
    /// </summary>
    static readonly Neighbour[] shopkeepers =
    [
        new("Bela", false, Temper.Calm, Habit.Stands, "ShortHair StripedShirt Trousers Shoes Beards/Moustache", "Wait", Work: "MARKET"),
        new("Noor", true, Temper.Calm, Habit.Stands, "Ponytail Polo Trousers Shoes Glasses", "Wait", Work: "MARKET"),
        new("Oskar", false, Temper.Proud, Habit.Stands, "Curls Gilet Trousers Shoes Glasses", "Wait", Work: "MARKET"),
        new("Hedda", true, Temper.Tough, Habit.Stands, "Braids CheckedShirt Trousers Boots", "Wait", Work: "GUNS"),
        new("Linnea", true, Temper.Calm, Habit.Stands, "Bob Dress Shoes Earrings/Pearls", "Wait", Work: "CLOTHES"),
        new("Delia", true, Temper.Calm, Habit.Stands, "Curls TankTop WideTrousers Shoes Earrings/Hoops", "Wait", Work: "HAIR"),
        new("Rico", false, Temper.Proud, Habit.Stands, "Quiff Shirt Trousers Shoes Beards/Goatee", "Wait", Work: "HAIR"),
        new("Silvan", false, Temper.Calm, Habit.Stands, "SidePart RollNeck Trousers Shoes Glasses", "Wait", Work: "CARS"),
    ];

    /// <summary>
    /// Everybody in the city. The position in this list is the row of the table Npc and decides about the face, so new people come last.
    /// </summary>
    internal static Neighbour[] Everybody { get; } = [.. first, .. names.Select(Relative), .. working, .. Hired, .. shopkeepers];

    /// <summary>Everybody with a home or a place of work.</summary>
    internal static Neighbour[] All { get; } = [.. Everybody.Except(Hired)];

    /// <summary>Returns a person's row of the table Npc.</summary>
    internal static int RowOf(Neighbour person) => Array.IndexOf(Everybody, person) + 1;

    /// <summary>Makes a neighbour with the habits of one of the first ones and the clothes of another.</summary>
    static Neighbour Relative(string name, int number)
    {
        var isWoman = number % 2 == 0;
        // Only people of the same sex are candidates, so that the clothes and the name fit. The
        // list above has twelve of each.
        var own = first.Where(person => person.IsWoman == isWoman).ToArray();
        // number / 2 counts the relatives of one sex. The steps 5 here and 7 for the clothes share
        // no factor with 12, so twelve in a row get twelve different models and twelve different
        // outfits. If the number of candidates became a multiple of 5 or 7, few of them would be
        // used.
        var like = own[(number / 2 * 5 + 3) % own.Length];
        // Elif has the number 4: 4 / 2 × 5 + 3 = 13 leads to index 1, the habit of Celia, and 2 ×
        // 7 + 1 = 15 to index 3, the clothes of Greta. Her temper is 12 % 5 = 2. Tempers run
        // through 0, 3, 1, 4, 2, so the enum needs the values 0 to 4. What isn't named here is
        // copied from the model, except strength, which stays with the first ones.
        return like with { Name = name, Temper = (Temper)(number * 3 % 5), Clothes = own[(number / 2 * 7 + 1) % own.Length].Clothes,
            IsStrong = false };
    }
}
