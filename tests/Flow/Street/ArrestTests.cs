namespace FlowTests.Street;

public class ArrestTests
{
    /// <summary>
    /// The connection ends while the picture is black, because the line breaks or the account is used elsewhere. The player can answer the
    /// message about it, and is released at the police station: as soon as the game has reconnected, or when he comes back from the title.
    /// </summary>
    [Theory]
    [InlineData(false, "btn-confirm")]
    [InlineData(false, "btn-cancel")]
    [InlineData(true, "btn-confirm")]
    public void An_arrest_continues_after_a_lost_connection(bool isExpelled, string answer) => SharedGame.Play((game, server) =>
    {
        server.Meet(1, static (_, citizen) => citizen.Tell(static update => update.Status = new() { IsArrested = true }));
        PlayerManager.PlayerArrestFsm.Start();
        game.RestUntil(static () => IsBlack);
        if (isExpelled)
            server.Expel();
        else
            SharedGame.Line.Pull();
        game.RestUntil(static () => PopupManager.IsAnyPopupShowing);
        game.Run(0.5);
        Assert.False(IsBlack, "The message is hidden.");
        if (!isExpelled)
            SharedGame.Line.PlugIn();
        game.ClickOn(answer);
        game.RestUntil(static () => !PopupManager.IsAnyPopupShowing, static () => "The message can't be answered.");
        game.GoOnUntil(static () => PlayedGame.IsPlaying && NetManager.IsOnline && !PlayerManager.PlayerArrestFsm.IsArrested
            && DataManager.Player is { BaseStatus.IsArrested: false });
        Assert.False(IsBlack, "The picture stays black.");
    });

    static bool IsBlack => PlayedGame.IsSeen("canvas-Black");
}
