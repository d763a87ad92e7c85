using Content;
using Engine;

namespace BuilderTests;

public class GameContentTests
{
    /// Every file can be cooked, and every asset that one names is there.
    [Fact]
    public void The_games_own_content_is_without_faults()
    {
        Build();

        int[] holdTheBody = [0, 3, 6, 7, 8, 9, 10, 11, 12, 13, 15, 16, 19, 21];
        Assert.Equal(holdTheBody, Enumerable.Range(0, 24).Where(layer => Layers.Collide(layer, Layers.Find("Player"))));
    }

    internal static string Root
    {
        get
        {
            var root = new DirectoryInfo(AppContext.BaseDirectory);
            while (!Directory.Exists(Path.Combine(root!.FullName, "content/Builder")))
                root = root.Parent;
            return root.FullName;
        }
    }

    /// Gives the folder of what was built.
    internal static string Build()
    {
        var built = Path.Combine(Root, "artifacts/content");
        var build = new ContentBuild(Path.Combine(Root, "content"), built, Menu.Steps, Menu.Recipes);
        build.Run();
        Assert.Empty(build.Faults);
        return built;
    }
}
