using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>
/// Goal with a row of points, one for each round. The points at the end of the row stand for the finished rounds, those before them for
/// rounds that were only reached.
/// </summary>
public sealed class HudMissionStepWidget : UIWidget<HudMissionStepWidgetView>
{
    WidgetRows<MissionStepPointWidget> points = null!;

    public void SetMissionGoalRound(MissionGoalRound round)
    {
        View.descriptionLabelPro.value = round.Text ?? "";
        points.Fill(Enumerable.Range(0, round.TotalCount), (point, i) => point.SetRoundStyle((round.TotalCount - i) switch
        {
            var fromEnd when fromEnd <= round.FinishCount => RoundStyle.Finish,
            var fromEnd when fromEnd <= round.HasCount => RoundStyle.Has,
            _ => RoundStyle.Init,
        }));
    }

    protected override Task OnCreate()
    {
        points = new(View.contentGroup);
        return Task.CompletedTask;
    }

    protected override void OnClear() => points.Clear();
}
