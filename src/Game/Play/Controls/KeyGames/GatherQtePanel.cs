using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>
/// A key game in which two marks run towards each other. The closer they are when the player stops them, the better the result.
/// </summary>
public sealed class GatherQtePanel : UIPanel<GatherQteView>
{
    /// <summary>Position where the marks meet, in percent of the track.</summary>
    const float Middle = 50;

    /// <summary>Width of the range for each result, in percent of the track. The best result is nearest to the middle.</summary>
    const float Band = 2;

    /// <summary>Seconds for which the result is shown.</summary>
    const float ResultTime = 0.7f;

    Action<int>? callback;
    GatherQualityLevel level = GatherQualityLevel.Miss;
    float qteTime, way;
    bool isStopped = true;

    /// <summary>Number of the current game. The next one can begin while the result of the last is still shown.</summary>
    int round;

    /// <summary>Results of the game. The server knows them by these numbers, 1 for the best.</summary>
    public enum GatherQualityLevel { None, Excellent, Great, Good, Miss }

    Element[] Levels => [View.levelExcellentImage, View.levelGreatImage, View.levelGoodImage, View.levelMissImage];

    /// <summary>
    /// Starts the game. The marks take <paramref name="qteTime"/> seconds for each run. The callback gets the level once; it is Miss if the
    /// game is cancelled.
    /// </summary>
    public void Begin(float qteTime, Action<int> callback)
    {
        TakeInput<QTEMode>(showsCursor: false);
        round++;
        (this.qteTime, this.callback, way, isStopped) = (qteTime, callback, 0, false);
        View.gatherResultLevelGroup.IsShown = View.tipsConGroup.IsShown = false;
        Place();
    }

    public void FinishQTE() => Finish().Forget();

    protected override Task OnOpen()
    {
        ListenInput(InputEventId.QteClick, FinishQTE);
        ListenInput(InputEventId.QteEsc, Leave);
        Listen(InteractionEvents.GameEnds, Leave);
        View.GatherQteCanvas.On<ClickEvent>(_ => FinishQTE());
        return Task.CompletedTask;
    }

    protected override void OnClose() => Tell(GatherQualityLevel.Miss);

    protected override void OnUpdate(float deltaTime)
    {
        if (isStopped)
            return;
        // Something else has changed the player's state, so the game is over.
        if (PlayerManager.Controller.Alive()?.FsmComp.CurrentState is { } state and not NewInteractState)
            Leave();
        way += Middle / qteTime * deltaTime;
        if (way >= Middle)
            way = 0;
        Place();
    }

    static void Leave() => UIManager.Close(PanelEnum.GatherQte).Forget();

    void Place()
    {
        level = (Middle - way) switch
        {
            <= Band => GatherQualityLevel.Excellent, <= 2 * Band => GatherQualityLevel.Great, <= 3 * Band => GatherQualityLevel.Good,
            _ => GatherQualityLevel.Miss,
        };
        View.gatherLine1Group.Style.Left = Length.Percent(way);
        View.gatherLine2Group.Style.Left = Length.Percent(100 - way);
        var isNear = level <= GatherQualityLevel.Great;
        View.gatherLineExcellentGroup.IsShown = isNear;
        View.gatherLine1Group.IsShown = View.gatherLine2Group.IsShown = !isNear;
    }

    async Task Finish()
    {
        if (isStopped)
            return;
        isStopped = true;
        var own = round;
        View.gatherResultLevelGroup.IsShown = true;
        for (var i = 0; i < Levels.Length; i++)
            Levels[i].IsShown = i + 1 == (int)level;
        Tell(level);
        // The player can already walk on while the result is shown.
        ReturnInput();
        await Frame.Delay(ResultTime);
        if (isOpen && own == round)
            await UIManager.Close(PanelEnum.GatherQte);
    }

    void Tell(GatherQualityLevel result)
    {
        var tell = callback;
        callback = null;
        tell?.Invoke((int)result);
    }
}
