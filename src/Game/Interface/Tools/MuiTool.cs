using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The door to the tools that panels share. They live as long as the game.
[StandIn("picking, menus, phone, pad, previews and effects, which come with their features")]
public sealed class MuiTool : BaseManager<MuiTool>
{
    readonly MotionTool _motionTool = new();
    readonly MuiPanelOpenTool _panelTool = new();

    public static MuiTool? Instance => p_instance;

    public static MuiPanelOpenTool? Panel => p_instance?._panelTool;

    public static MotionTool? Motion => p_instance?._motionTool;

    protected override void OnUpdate(float deltaTime) => _motionTool.Update();

    protected override void OnLateUpdate() => _motionTool.LateUpdate();

    protected override void OnShutdown()
    {
        _panelTool.Dispose();
        _motionTool.Dispose();
    }
}
