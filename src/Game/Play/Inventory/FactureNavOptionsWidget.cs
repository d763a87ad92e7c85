using Engine.Interface;

namespace Veyra.Play.Inventory;

/// <summary>Button with a list of options that unfolds below it.</summary>
public sealed class FactureNavOptionsWidget : UIWidget<FactureNavOptionsWidgetView>
{
    readonly List<FactureSecondNavWidget> optionWidgets = [];

    public bool IsActive => HasView && View.chooseOperationScrollView.Style.Display == Display.Flex;

    /// <summary>Fills the list. The first option is selected.</summary>
    public async Task Init(IReadOnlyList<string> options, Action onClick, Action<int> onSelected)
    {
        View.factureNavOptionsButton.onClick = onClick;
        Update(options[0]);
        for (var i = 0; i < options.Count; i++)
            if (await UIManager.CreateWidget<FactureSecondNavWidget>() is { RootElement: { } root } option && HasView)
            {
                option.Init(options[i], i, onSelected);
                optionWidgets.Add(option);
                View.chooseOperationScrollView.AddElement(root);
            }
    }

    public void SetActive(bool isActive) => View.chooseOperationScrollView.Style.Display = isActive ? Display.Flex : Display.None;

    public void Update(string title) => View.optionContentLabel.text = title;

    protected override Task OnCreate()
    {
        SetActive(false);
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(optionWidgets);
}
