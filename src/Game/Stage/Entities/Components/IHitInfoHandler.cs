using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Handles the hits that an entity deals and receives.</summary>
public interface IHitInfoHandler
{
    void OnBeHit(HitData hitData) { }

    void OnHitOther(HitData data) { }

    /// <summary>Returns whether <see cref="OnHitCondition"/> is to be called for a hit, regardless of the entities involved.</summary>
    bool CheckHitCondition(HitData hitData, Controller controller) => false;

    void OnHitCondition(HitData hitData) { }
}
