using Engine.Drawing;
using Engine.Interface;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Console;

/// <summary>
/// The testers' console. Text that begins with the prefix is a command for the server, which runs it only if its owner allows commands. All
/// other text is handled by this client.
/// </summary>
public sealed partial class GameMasterPanel : UIPanel<GameMasterView>
{
    const string CommandPrefix = CommandButtonMgr.CmdPrefix;
    /// <summary>Distance in metres up to which the console finds the place that the player looks at.</summary>
    const float Reach = 500;

    /// <summary>Commands besides those of the table Gm.</summary>
    static readonly (string Command, string Category, string Text, string Sample)[] commands =
    [
        ("invincible", "player", "#无敌", ""),
        ("uninvincible", "player", "#取消无敌", ""),
        ("regainhp", "player", "#回满血", ""),
        ("give", "player", "#给予道具", "1 1"),
        ("summon", "npc", "#召唤车辆", "501"),
        ("generate", "npc", "#召唤NPC", "1"),
        ("addbullet", "weapon", "#增加弹药", ""),
        ("projectile", "weapon", "launch: parabola, straight, bounce, eased, follow, Homing, Spiral, Bezier, BezierSpiral", "Homing"),
        ("speed", "player", "set crouch speed", "40"),
        ("tp", "other", "#传送", "0 0 0"),
        ("accept_task", "task", "#接受指定任务", "1"),
        ("giveup_task", "task", "#放弃指定任务", "1"),
        ("print_task_list", "task", "#打印任务列表", ""),
        ("print_now_task", "task", "#打印当前任务", ""),
        ("print_finished_task", "task", "#打印已完成任务", ""),
        ("reset_task", "task", "#重置任务", "1"),
        ("match_dungeon", "dungeon", "#匹配地下城", "1"),
        ("giveup_match_dungeon", "dungeon", "#放弃匹配地下城", ""),
        ("invite_into_team", "dungeon", "#邀请加入队伍", "1"),
        ("leave_team", "dungeon", "#离开队伍", ""),
        ("disconnect_gateway", "debug", "#断开网关连接", ""),
        ("show_dialogue", "debug", "#显示字幕", ""),
        ("start_message_recording", "debug", "#消息录制开始", ""),
        ("stop_message_recording", "debug", "#消息录制结束", ""),
        ("show_wheels", "debug", "#显示车轮数据", ""),
        ("disable_camera_rendering", "debug", "#关闭相机渲染", ""),
        ("enable_camera_rendering", "debug", "#恢复相机渲染", ""),
        ("open_test_panel", "ugui", "#打开测试面板", ""),
    ];

    /// <summary>Ray through the centre of the screen at the moment when the console opened; null without a camera.</summary>
    Ray? ray;

    /// <summary>Layers that the camera drew before its rendering was disabled; -1 for all.</summary>
    int originalCullingMask = -1;

    /// <summary>Opens the console if the server accepts commands from this player.</summary>
    public static async Task OpenWhereAllowed()
    {
        if ((await NetCmd.GmOperate(new GMOperateReq { OperateCmd = CommandPrefix })).IsOk())
            await UIManager.Open<GameMasterPanel>();
    }

    public void OnConfirmButton()
    {
        var text = View.gameMasterTextField.Value;
        if (!text.StartsWith(CommandPrefix, StringComparison.Ordinal))
        {
            if (RunLocal(text))
                OnCancelButton();
            return;
        }
        // A command that can't be parsed stays in the field, so that the tester can correct it.
        if (Run(text, text.Split(' ')))
            OnCancelButton();
    }

    public void OnCancelButton()
    {
        View.gameMasterTextField.Value = "";
        UIManager.Close(PanelEnum.GameMaster).Forget();
    }

    protected override Task OnOpen()
    {
        TakeInput<GmMode>();
        ray = Camera.Main is { } eye ? eye.ScreenToRay(new Vector2((int)Graphics.ScreenSize.X / 2, (int)Graphics.ScreenSize.Y / 2)) : null;
        var buttons = new CommandButtonMgr(View.tagListView, View.detailScrollView, View.gameMasterTextField, View.labelDescription);
        foreach (var row in ConfigLoader.GmMap.Values)
            buttons.AddCommand(row.func, row.category, row.gmExplain, row.argsSample, row.argsExplain, $"{row.id}");
        foreach (var (command, category, text, sample) in commands)
            buttons.AddCommand(command, category, text, sample, "", "");
        buttons.ShowFirst();
        View.gameMasterTextField.Focus();
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        Listen(ConsoleEvents.ConfirmGM, OnConfirmButton);
        View.confirmButton.onClick = OnConfirmButton;
        View.cancelButton.onClick = OnCancelButton;
        View.gameMasterTextField.Submitted += OnConfirmButton;
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        View.confirmButton.onClick = View.cancelButton.onClick = null;
        View.gameMasterTextField.Submitted -= OnConfirmButton;
        return Task.CompletedTask;
    }
}
