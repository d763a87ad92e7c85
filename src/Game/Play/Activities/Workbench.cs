using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.Play.Activities;

/// <summary>
/// A workbench on which the player makes items. If the player walks away during the work, it is cancelled and the materials are kept.
/// </summary>
public sealed class Workbench : FSCHandler
{
    const string Work = "Animation/Transitions/Player/Interact/anim_chr_use_hammer.asset", Icon = "UI/Signs/wrench.sign";

    /// <summary>Minimum movement of the stick that cancels the work.</summary>
    const float Push = 0.3f;

    /// <summary>Returns the recipes of a workbench. The data contains a separate entry for each material of a product.</summary>
    internal static CraftRecipe[] RecipesOf(Character? kind) => [.. (kind?.interactPoint ?? [])
        .SelectMany(static point => point.interact_over_outcome?.interact_over_effects ?? []).OfType<ProcessingRecipeList>()
        .SelectMany(static list => list.processing_recipes.GroupBy(static recipe => recipe.output.pickup_item.Id)
            .Select(recipe => new CraftRecipe(recipe.Key, list.theme,
                [.. recipe.Select(static one => (one.remove_item.item_id, one.remove_item.quantity))])))];

    public override void OnStartSpecialInteract(PlayerController player) => Open().Forget();

    async Task Make(int product, int count)
    {
        if (Thing is not { } bench || PlayerManager.Controller.Alive() is not { } player)
            return;
        var asked = new ComposeInMachineReq { FormulaId = product, ProduceNum = count, MachineEntity = bench.NetId };
        var isAllowed = await NetCmd.ComposeInMachine(asked);
        if (!isAllowed.IsOk())
            return;
        var request = new OperateComposeProductReq { TargetEntity = bench.NetId };
        if (player.Alive() == null || player.FsmComp.CurrentState is not (MoveState or CrouchState))
        {
            NetCmd.CancelComposeProduct(request);
            return;
        }
        player.FsmComp.ChangeState<NewInteractState>();
        player.FsmComp.GetState<NewInteractState>()!.Play(Work);
        if (await Wait(player, CraftingRules.Time(count), (int)bench.NetId))
            NetCmd.GetComposeProduct(request);
        else
            NetCmd.CancelComposeProduct(request);
        if (player.Alive()?.FsmComp.CurrentState is NewInteractState)
            player.FsmComp.ChangeState<MoveState>();
    }

    /// <summary>Shows a progress bar above the player while the work lasts. Returns false if it was cancelled.</summary>
    static async Task<bool> Wait(PlayerController player, float seconds, int id)
    {
        var panel = await MuiUtil.GetInteractiveProgressPanelHandle();
        if (panel != null)
            await panel.CreateCustomProgress(id, player.Transform, new Vector2(0, -160), Icon);
        var passed = 0f;
        while (passed < seconds && player.Alive()?.FsmComp.CurrentState is NewInteractState && player.InputComp.MovementXy.Length() < Push)
        {
            passed += Time.Delta;
            if (panel is { isOpen: true })
                panel.SetProcessBarValue(id, Math.Min(passed / seconds, 0.999f));
            await Frame.Next();
        }
        if (panel is { isOpen: true })
            panel.CloseProgressBar(id);
        return passed >= seconds;
    }

    async Task Open()
    {
        if (await UIManager.Open<ManufacturePanel>() is { } panel)
            await panel.Init(RecipesOf(Thing?.Kind), (product, count) => Make(product, count).Forget());
    }
}
