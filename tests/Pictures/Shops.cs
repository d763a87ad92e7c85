/*
 * Shows each model whose name starts with "Display " alone before a plain wall, at noon and again
 * at 22.5 hours, and lays the pictures out ten to a row. Build stays empty because Take sets up
 * each window itself.
 */
using City;
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>The window of each shop without its letters, by day and by night.</summary>
public class Shops : PictureTest
{
    const int Width = 320, Height = 240, Columns = 10;

    protected override void Build() { }

    protected override Picture Take()
    {
        // Sorting by name gives day and night the same order.
        var models = Models.MakeThings(CityPlan.Make(1024)).Where(static model =>
            model.Name.StartsWith("Display ", StringComparison.Ordinal)).OrderBy(static model => model.Name).ToArray();
        var moments = new List<Picture>();
        foreach (var hour in new[] { 12f, 22.5f })
        {
            Graphics.Daylight = Daylight.At(hour);
            foreach (var model in models)
            {
                var shown = Show(model.Levels[0].Mesh);
                var wall = Show(new MeshBuilder().AddQuad(new Vector3(1.4f, 0.5f, -0.78f), new Vector3(1.4f, 2.8f, -0.78f),
                    new Vector3(-1.4f, 2.8f, -0.78f), new Vector3(-1.4f, 0.5f, -0.78f), Color32.Rgb(0xBBAA94)).ToMesh());
                LookFrom(new Vector3(0.6f, 1.75f, 2), new Vector3(0, 1.6f, -0.3f));
                Stage.Run(0.1f);
                // 240 * 3 / 4 is 180, so each picture is 320 by 180.
                moments.Add(Graphics.Read().Resized(Width, Height * 3 / 4));
                // Window and wall go before the next model comes, which stands at the same place.
                shown.Object.DestroyNow();
                wall.Object.DestroyNow();
            }
        }
        return Sheet.Of(moments, Columns);
    }
}
