/*
 * Follow waits a while after the failure and opens the panel if the player is still in the same
 * dungeon. From there the button and the countdown in OnUpdate both end in Leave, which asks for
 * the city and closes the panel.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shown after a failed match. It returns the player to the city, after some seconds by itself.</summary>
public sealed class DungeonFailedPanel : UIPanel<DungeonFailedView>
{
    float left;

    public override bool GoBack() => false;

    /// <summary>Opens the panel when the player has had time to read the reason.</summary>
    internal static async Task Follow()
    {
        var match = SceneManager.DungeonId;
        await Frame.Delay(MajorMissionSettlementPanel.Seconds);
        if (SceneManager.UniverseType != SceneTypeEnumProto.Dungeon || SceneManager.DungeonId != match)
            return;
        MuiPanelOpenTool.CloseScreens();
        MuiPanelOpenTool.CloseQuestion();
        await UIManager.Open<DungeonFailedPanel>();
    }

    protected override Task OnOpen()
    {
        // With a time of 0 or no setting there is no countdown, and the button is the way out.
        left = ConfigLoader.ClientSetting?.dungeonFailedExitTime ?? 0;
        if (left > 0)
            ShowLeft();
        TakeInput<DisableAllMode>();
        View.exitButton.onClick = Leave;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (left <= 0)
            return;
        var shown = MathF.Ceiling(left);
        left -= deltaTime;
        // Rewrites the label when the rounded-up second changes, as from 5.01 (6) to 4.99 (5).
        if (MathF.Ceiling(left) != shown)
            ShowLeft();
        if (left <= 0)
            Leave();
    }

    void ShowLeft() => View.abandonLabelPro.value = $"{MathF.Ceiling(Math.Max(left, 0)):N0}s";

    void Leave()
    {
        // Dropping the handler and the remaining time keeps another click or frame from sending
        // the request again while the panel closes.
        View.exitButton.onClick = null;
        left = 0;
        NetCmd.StartEnterCity(new EnterCityReq());
        UIManager.Close(this).Forget();
    }
}
