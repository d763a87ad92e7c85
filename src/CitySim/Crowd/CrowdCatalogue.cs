using Engine.Assets;
using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>All figures, clothes and colours of the crowd. Made by the content builder.</summary>
public sealed class CrowdCatalogue : DataAsset
{
    public const string Path = "People/Crowd.asset";

    Task<CrowdPoses?>? poses;

    public CrowdFigure[] Figures { get; init; } = [];

    /// <summary>Names of the bones, the same for all figures.</summary>
    public string[] Bones { get; init; } = [];

    /// <summary>Index of each bone's parent, or -1.</summary>
    public int[] Parents { get; init; } = [];

    /// <summary>Colours of skin, hair and clothes, <see cref="ColorsOfPerson"/> for each person.</summary>
    public Color32[] Colors { get; init; } = [];

    /// <summary>Number of colours per person.</summary>
    public int ColorsOfPerson { get; init; } = 1;

    /// <summary>Number of colour sets for uniforms. They are the last ones in <see cref="Colors"/>.</summary>
    public int Uniforms { get; init; }

    /// <summary>Mesh of the soft shadow on the ground, one metre wide and long.</summary>
    public MeshLevel[] Shadow { get; init; } = [];

    /// <summary>
    /// Calculates the poses of all figures on another thread, or returns those that it has calculated before. Null if there are no figures.
    /// Main thread only.
    /// </summary>
    public Task<CrowdPoses?> CalculatePoses() => poses ??= Usable(Log.Error) is { Figures.Length: > 0 } crowd
        ? Task.Run<CrowdPoses?>(() => new CrowdPoses(crowd)) : Task.FromResult<CrowdPoses?>(null);

    /// <summary>
    /// Returns a copy without clothes that lack a mesh. Missing movements are replaced by standing still. Each fault is reported once.
    /// </summary>
    public CrowdCatalogue Usable(Action<string> report) => new()
    {
        Bones = Bones, Parents = Parents, Colors = Colors, ColorsOfPerson = ColorsOfPerson, Uniforms = Uniforms, Shadow = Shadow,
        Figures = [.. Figures.Select((figure, i) => figure.Usable(text => report($"People of kind {i} {text}")))
            .Where(static figure => figure.Outfits.Length > 0 && figure.Clips[0] != null)],
    };

    public Color32[] ColorsOf(in PedestrianSkinComponent skin) => Colors[skin.FirstColor..(skin.FirstColor + ColorsOfPerson)];

    /// <summary>Returns the look of the driver of a car, which is always the same for the same car.</summary>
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

    /// <summary>Returns a random look in plain clothes.</summary>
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

    /// <summary>Returns a police officer without the gun. The outfit before the last one is the same uniform without it.</summary>
    internal PedestrianSkinComponent Unarmed(PedestrianSkinComponent officer)
    {
        officer.Outfit = Math.Max(Figures[officer.Figure].Outfits.Length - 2, 0);
        return officer;
    }

    int CountOfPlain(int figure) => Math.Max(Figures[figure].Outfits.Length - 1, 1);

    /// <summary>Returns a police officer, whose uniform is the last outfit of each figure.</summary>
    PedestrianSkinComponent Officer(int figure, int number) => new()
    {
        Figure = figure,
        Outfit = Figures[figure].Outfits.Length - 1,
        FirstColor = (Colors.Length / ColorsOfPerson - 1 - number % Math.Max(Uniforms, 1)) * ColorsOfPerson,
    };
}
