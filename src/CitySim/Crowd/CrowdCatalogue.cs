using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Crowd;

/// All people that a crowd is made of, as content made them.
public sealed class CrowdCatalogue : DataAsset
{
    public const string Path = "People/Crowd.asset";

    public CrowdFigure[] Figures { get; init; } = [];

    /// Of all bodies, with the numbers of their parents.
    public string[] Bones { get; init; } = [];

    public int[] Parents { get; init; } = [];

    /// Skin, hair and clothes of one person after the other, so many colours each.
    public Color32[] Colors { get; init; } = [];

    public int ColorsOfPerson { get; init; } = 1;

    /// So many of the last ones are uniforms.
    public int Uniforms { get; init; }

    /// The soft dark patch on the ground, one metre wide and long.
    public MeshLevel[] Shadow { get; init; } = [];

    /// The same without clothes that lack a mesh, and with those who lack a movement standing still in its place. Each is told once.
    public CrowdCatalogue Usable(Action<string> report) => new()
    {
        Bones = Bones, Parents = Parents, Colors = Colors, ColorsOfPerson = ColorsOfPerson, Uniforms = Uniforms, Shadow = Shadow,
        Figures = [.. Figures.Select((figure, i) => figure.Usable(text => report($"People of kind {i} {text}")))
            .Where(static figure => figure.Outfits.Length > 0 && figure.Clips[0] != null)],
    };

    public Color32[] ColorsOf(in PedestrianSkinComponent skin) => Colors[skin.FirstColor..(skin.FirstColor + ColorsOfPerson)];

    /// Who sits at the wheel of a car: always the same one for the same car.
    public PedestrianSkinComponent DriverOf(Entity car, bool isOfficer = false)
    {
        var mixed = (uint)car.Index * 2654435761;
        var figure = (int)(mixed >> 8) % Figures.Length;
        return isOfficer ? Officer(figure, (int)(mixed >> 16)) : new PedestrianSkinComponent
        {
            Figure = figure,
            Outfit = (int)(mixed >> 12) % CountOfPlain(figure),
            FirstColor = (int)(mixed >> 16) % (Colors.Length / ColorsOfPerson - Uniforms) * ColorsOfPerson,
        };
    }

    /// A body, clothes and colours by chance.
    public PedestrianSkinComponent Draw(Random random)
    {
        var figure = random.Next(Figures.Length);
        return new PedestrianSkinComponent
        {
            Figure = figure,
            Outfit = random.Next(CountOfPlain(figure)),
            FirstColor = random.Next(Colors.Length / ColorsOfPerson - Uniforms) * ColorsOfPerson,
        };
    }

    int CountOfPlain(int figure) => Math.Max(Figures[figure].Outfits.Length - 1, 1);

    /// In the uniform that content has made for each body last, with a gun in the hand.
    PedestrianSkinComponent Officer(int figure, int number) => new()
    {
        Figure = figure,
        Outfit = Figures[figure].Outfits.Length - 1,
        FirstColor = (Colors.Length / ColorsOfPerson - 1 - number % Math.Max(Uniforms, 1)) * ColorsOfPerson,
    };
}
