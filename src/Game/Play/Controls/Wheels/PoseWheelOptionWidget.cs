using Veyra.Config;

namespace Veyra.Play.Controls;

/// <summary>A slot of the pose wheel.</summary>
public sealed class PoseWheelOptionWidget : UIWidget<PoseWheelOptionWidgetView>
{
    /// <summary>Shows the pose, or nothing if it is null.</summary>
    public void SetData(PoseData? pose)
    {
        RootElement!.IsShown = pose != null;
        if (pose == null)
            return;
        View.poseNameLabelPro.value = pose.name;
        MuiUtil.ShowPicture(View.poseImage, pose.imageFilePath).Forget();
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }
}
