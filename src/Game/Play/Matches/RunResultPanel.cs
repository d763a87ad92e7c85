/*
 * Shares the list of items and the experience bar between result panels. A derived panel calls
 * Begin to start the bar and Fill for the list; OnUpdate moves the bar on, and OnClear clears the
 * items.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Base class for the results of a loot run: a list of items and the gained experience.</summary>
public abstract class RunResultPanel<TView> : UIPanel<TView> where TView : UIView, new()
{
    readonly List<GameResultItemWidget> items = [];
    ExperienceBar? experience;

    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        return Task.CompletedTask;
    }

    private protected void Begin(ExperienceBar bar) => (experience = bar).Begin(TouchGoldManager.SettleData.AddExp);

    private protected Task Fill(MScrollView list, IEnumerable<ItemProto> things) =>
        GameResultItemWidget.Fill(list, items, things, () => HasView);

    /// <summary>
    /// Does nothing until Begin has set the bar.
    /// </summary>
    protected override void OnUpdate(float deltaTime) => experience?.Update(deltaTime);

    protected override void OnClear() => MuiUtil.ClearWidgets(items);
}
