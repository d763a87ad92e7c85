/*
 * Leaves every decision to its owner: a click on the button only calls onClick, and a chosen
 * option only reports its index. The owner therefore opens and closes the list with SetActive and
 * changes the title with Update.
 */
namespace Veyra.Play.Inventory;

/// <summary>A button that opens a list of options below it.</summary>
public sealed class FactureNavOptionsWidget : UIWidget<FactureNavOptionsWidgetView>
{
    readonly List<FactureSecondNavWidget> optionWidgets = [];

    public bool IsActive => HasView && View.chooseOperationScrollView.IsShown;

    /// <summary>Creates the options and shows the first one as the selected one.</summary>
    public async Task Init(IReadOnlyList<string> options, Action onClick, Action<int> onSelected)
    {
        // The list of options must not be empty, because the first one becomes the title.
        View.factureNavOptionsButton.onClick = onClick;
        Update(options[0]);
        for (var i = 0; i < options.Count; i++)
            if (await UIManager.CreateWidget<FactureSecondNavWidget>() is { RootElement: { } root } option && HasView)
            {
                // Reached only if the view still exists after the wait for the new widget.
                option.Init(options[i], i, onSelected);
                optionWidgets.Add(option);
                View.chooseOperationScrollView.AddElement(root);
            }
    }

    public void SetActive(bool isActive) => View.chooseOperationScrollView.IsShown = isActive;

    public void Update(string title) => View.optionContentLabel.text = title;

    protected override Task OnCreate()
    {
        SetActive(false);
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(optionWidgets);
}
