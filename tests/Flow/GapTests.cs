using Engine.Assets;
using Veyra.Protocol;

namespace FlowTests;

public class GapTests
{
    /// <summary>
    /// All assets are missing at first. Each message must name the ones that the start needs. The test adds them and tries again until the
    /// player is in the city.
    /// </summary>
    [Fact]
    public void A_missing_file_is_named_and_the_start_can_be_repeated()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var content = new GappyAssets(new ContentFolder(FlowContent.Build()), "");
        var game = new PlayedGame(content);
        var named = new List<string>();
        while (!game.GoOnToMessage(out var message))
        {
            var missing = content.Missing.Where(address => message.Contains(address)
                || message.Contains($"'{Path.GetFileNameWithoutExtension(address)}'")).ToArray();
            Assert.True(missing.Length > 0, $"The message names no missing file: {message}");
            foreach (var address in missing)
                content.Bring(address);
            named.AddRange(missing);
            Assert.True(game.Press("btn-action3"), "There is no button to try again.");
        }
        Assert.Contains("Config/Data/cfg_animationgroup.bytes", named);
        Assert.Contains("Prefab/Character/Player/PlayerPrefab.prefab", named);
    }
}
