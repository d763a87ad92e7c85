using Content;

namespace BuilderTests;

public class GameContentTests
{
    /// Every file can be cooked, and every asset that one names is there.
    [Fact]
    public void The_games_own_content_is_without_faults()
    {
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(root!.FullName, "content/Builder")))
            root = root.Parent;
        var build = new ContentBuild(Path.Combine(root.FullName, "content"), Path.Combine(root.FullName, "artifacts/content"), Menu.Steps, Menu.Recipes);
        build.Run();
        Assert.Empty(build.Faults);
    }
}
