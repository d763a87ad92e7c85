namespace People;

/// Makes the bodies, their clothes and their movements.
public sealed class PeopleRecipe : IRecipe
{
    public void Make(IOutput output)
    {
        foreach (var figure in new[] { Figure.Man, Figure.Woman })
        {
            var tailor = new Tailor(figure);
            var pieces = new Dictionary<string, Func<MeshData>>
            {
                ["Head"] = tailor.Head, ["Hands"] = tailor.Hands, ["Shoes"] = tailor.Shoes,
                ["ShortHair"] = tailor.ShortHair, ["Bob"] = tailor.Bob, ["Bun"] = tailor.Bun,
                ["Hoodie"] = tailor.Hoodie, ["Shirt"] = () => tailor.Shirt(Cut.Plain), ["StripedShirt"] = () => tailor.Shirt(Cut.Stripes), ["BadgeShirt"] = () => tailor.Shirt(Cut.Badge),
                ["Jacket"] = () => tailor.Jacket(isCoat: false), ["Coat"] = () => tailor.Jacket(isCoat: true), ["Skirt"] = tailor.Skirt,
                ["Trousers"] = tailor.Trousers, ["Shorts"] = tailor.Shorts,
                ["Cap"] = tailor.Cap, ["Beanie"] = tailor.Beanie, ["Glasses"] = tailor.Glasses,
            };
            Parallel.ForEach(pieces, piece => output.AddMesh($"People/{figure.Name}/{piece.Key}.mesh", piece.Value()));
            foreach (var clip in new Choreography(figure).All())
                output.Add($"People/{figure.Name}/{clip.Name}.clip", ClipFile.Kind, ClipFile.Write(clip));
        }
        foreach (var outfit in Outfit.All)
            output.AddText($"People/{outfit.Name}.prefab", PersonTemplate.Write(outfit.Name, outfit), "template");
        Cloth.Add(output);
        PlayerAssets.Add(output);
        Sounds.BodySounds.Add(output);
    }
}
