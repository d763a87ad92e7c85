using Veyra.Protocol;

namespace Veyra.World.Interaction;

/// <summary>
/// Base of plants whose yield falls and flies to the player who gathered it. This is only an effect; the server puts the items into the
/// bag.
/// </summary>
public abstract class GatheredTree : FSCHandler
{
    /// <summary>Type of the event for a gathered plant. Both the client and the server send it.</summary>
    protected const int Gathered = 1;

    /// <summary>Lowest and highest starting height of the items, and their distance from the trunk, in metres.</summary>
    protected abstract (float Lowest, float Highest, float Wide) Crown { get; }

    protected internal override void OnServerMessage(TriggerClientEventNtf told)
    {
        if (told is not { EventType: Gathered, IntParamList: [> 0 and var count, var item] } || told.Uint64ParamList.Count == 0
            || NetEntityManager.GetTransformByNetId(told.Uint64ParamList[0]) is not { } gatherer)
            return;
        var crown = Crown;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + told.ReceiverEntity % 7);
            var place = Transform.Position
                + new Vector3(sin * crown.Wide, crown.Lowest + (crown.Highest - crown.Lowest) * ((i * 0.37f + 0.2f) % 1), cos * crown.Wide);
            FlyingFind.Show(item, place, gatherer, i * 0.12f).Forget();
        }
    }
}
