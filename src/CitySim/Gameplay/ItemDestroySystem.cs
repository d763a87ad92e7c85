/*
 * Records a destroy command for each item whose ItemTakenTag ItemTrigger has switched on, so
 * entities are not removed while the query is still being walked.
 */
namespace CitySim.Gameplay;

/// <summary>Removes the items that the player has taken.</summary>
[UpdateIn<DestroyGroup>]
public sealed class ItemDestroySystem : GameSystem
{
    Query taken = null!;

    protected override void OnCreate() => taken = Require(Query().All<ItemComponent, ItemTakenTag>());

    protected override void OnUpdate()
    {
        var commands = Commands<BeginInitializationCommands>();
        foreach (var rows in taken)
            foreach (var i in rows)
                commands.Destroy(rows.Entities[i]);
    }
}
