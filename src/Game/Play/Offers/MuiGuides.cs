/*
 * Adds guide, button and progress calls to MuiUtil, which callers use without waiting for a panel.
 * The button calls act only on a panel that UIManager already has, whereas the guide and progress
 * calls open theirs if needed and do their work once it is there.
 */
namespace Veyra.Play.Offers;

/// <summary>Shows keys and progress bars for screens and objects.</summary>
public static class MuiGuides
{
    extension(MuiUtil)
    {
        public static void ShowGuideTip(params KeyGuide[] tips)
        {
            Open().Forget();

            async Task Open()
            {
                if (await UIManager.Open<KeyGuidePanel>() is { } panel)
                    foreach (var tip in tips)
                        panel.AddTip(tip);
            }
        }

        public static void ClearGuideTip() => UIManager.Close(PanelEnum.KeyGuide).Forget();

        public static void ShowInteractionButton(Action onClickCallback)
        {
            if (UIManager.TryGetPanel<InteractiveOptionPanel>(PanelEnum.InteractiveOption, out var panel))
                panel!.EnterInteract(onClickCallback);
        }

        public static void HideInteractionButton()
        {
            if (UIManager.TryGetPanel<InteractiveOptionPanel>(PanelEnum.InteractiveOption, out var panel))
                panel!.ExitInteract();
        }

        // Runs the callback before the task completes, with the same panel that is returned. If
        // the panel can't be opened, the callback is skipped and the result is null.
        public static async Task<InteractiveProgressPanel?> GetInteractiveProgressPanelHandle(
            Action<InteractiveProgressPanel>? onOpenFinish = null)
        {
            if (!UIManager.TryGetPanel<InteractiveProgressPanel>(PanelEnum.InteractiveProgress, out var panel))
                panel = await UIManager.Open<InteractiveProgressPanel>();
            if (panel != null)
                onOpenFinish?.Invoke(panel);
            return panel;
        }

        // Needs a bar already created under hashId; without one, nothing is shown and the end
        // callback isn't called.
        public static void ShowInteractiveProgressPanel(int hashId, float progressTotalTime, Action? processBarEndCallback) =>
            GetInteractiveProgressPanelHandle(panel => panel.ShowGatherProgressBar(hashId, progressTotalTime, processBarEndCallback)
                .Forget()).Forget();

        // A value of 0.5 shows the bar half full, while 1 or more hides it and ends it.
        public static void SetInteractiveProgressPanel(int hashId, float progressValue) =>
            GetInteractiveProgressPanelHandle(panel => panel.SetProcessBarValue(hashId, progressValue)).Forget();
    }
}
