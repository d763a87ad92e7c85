/*
 * Makes the meshes, clips and prefabs of both figures, then lets helper classes add their own
 * assets. Meshes are built in parallel, one figure and one level of detail at a time, and a
 * figure's clips follow once its meshes are done. Neighbours come in through PlayerAssets.Add.
 */
namespace People;

/// <summary>Makes the bodies of people, their clothes and their movements.</summary>
public sealed class PeopleRecipe : IRecipe
{
    public void Make(IOutput output)
    {
        Figure[] figures = [Figure.Man, Figure.Woman];
        // The total must match the calls of Finish below: three levels of detail for each tailored
        // piece, and one for each face piece. A fourth level would need a 4 here.
        output.Expect(figures.Sum(static figure => 3 * Tailor.Pieces.Count + new Faces.FaceMaker(figure).Pieces().Count()));
        foreach (var figure in figures)
        {
            AddPieces(output, figure, 1, "");
            AddPieces(output, figure, .25f, "Far");
            AddPieces(output, figure, .13f, "Afar");
            Parallel.ForEach(new Faces.FaceMaker(figure).Pieces(), piece =>
            {
                output.AddMesh($"People/{figure.Name}/{piece.Name}.mesh", piece.Make());
                output.Finish();
            });
            foreach (var clip in new Choreography(figure).All())
                output.Add($"People/{figure.Name}/{clip.Name}.clip", ClipFile.Kind, ClipFile.Write(clip));
        }
        foreach (var outfit in Outfit.All)
            output.AddText($"People/{outfit.Name}.prefab", PersonTemplate.Write(outfit.Name, outfit), "template");
        Cloth.Add(output);
        Mannequins.Add(output);
        PlayerAssets.Add(output);
        SeatAssets.Add(output);
        HeldThings.Add(output);
        PoseMarks.Add(output);
        BlowTimeline.Add(output);
    }

    /// <summary>Adds all pieces of a figure. Those for distant people keep a share of the triangles and have another ending.</summary>
    static void AddPieces(IOutput output, Figure figure, float detail, string ending)
    {
        var tailor = new Tailor(figure, detail);
        // Threads share this tailor and the output, so both must bear calls at the same time.
        Parallel.ForEach(Tailor.Pieces, piece =>
        {
            output.AddMesh($"People/{figure.Name}/{piece.Key}{ending}.mesh", piece.Value(tailor));
            output.Finish();
        });
    }
}
