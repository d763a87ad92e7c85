namespace People;

/// Makes the bodies, their clothes and their movements.
public sealed class PeopleRecipe : IRecipe
{
    public void Make(IOutput output)
    {
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
        {
            AddPieces(output, figure, 1, "");
            AddPieces(output, figure, .25f, "Far");
            foreach (var clip in new Choreography(figure).All())
                output.Add($"People/{figure.Name}/{clip.Name}.clip", ClipFile.Kind, ClipFile.Write(clip));
        }
        foreach (var outfit in Outfit.All)
            output.AddText($"People/{outfit.Name}.prefab", PersonTemplate.Write(outfit.Name, outfit), "template");
        Cloth.Add(output);
        PlayerAssets.Add(output);
        HeldThings.Add(output);
        Sounds.BodySounds.Add(output);
    }

    /// Those for people who are far away have another ending and a share of the triangles.
    static void AddPieces(IOutput output, Figure figure, float detail, string ending)
    {
        var tailor = new Tailor(figure, detail);
        var pieces = new Dictionary<string, Func<MeshData>>
        {
            ["Head"] = tailor.Head, ["Hands"] = tailor.Hands, ["Shoes"] = tailor.Shoes,
            ["ShortHair"] = tailor.ShortHair, ["Bob"] = tailor.Bob, ["Bun"] = tailor.Bun,
            ["Hoodie"] = tailor.Hoodie, ["Shirt"] = () => tailor.Shirt(Cut.Plain), ["StripedShirt"] = () => tailor.Shirt(Cut.Stripes), ["BadgeShirt"] = () => tailor.Shirt(Cut.Badge),
            ["Jacket"] = () => tailor.Jacket(isCoat: false), ["Coat"] = () => tailor.Jacket(isCoat: true), ["Skirt"] = tailor.Skirt,
            ["Trousers"] = tailor.Trousers, ["Shorts"] = tailor.Shorts,
            ["Cap"] = tailor.Cap, ["Beanie"] = tailor.Beanie, ["Glasses"] = tailor.Glasses,
        };
        Parallel.ForEach(pieces, piece => output.AddMesh($"People/{figure.Name}/{piece.Key}{ending}.mesh", piece.Value()));
    }
}
