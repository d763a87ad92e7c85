using Veyra.Config;

namespace Veyra.Play.Controls;

/// A pose in its slot.
public sealed class PoseWheelOptionWidget : UIWidget<PoseWheelOptionWidgetView>
{
    /// Null leaves the slot empty.
    public void SetData(PoseData? pose)
    {
        RootElement!.Style.Display = pose == null ? Engine.Interface.Display.None : Engine.Interface.Display.Flex;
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
