using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// Who wants to know of the hits that an entity gives and takes.
public interface IHitInfoHandler
{
    void OnBeHit(HitData hitData) { }

    void OnHitOther(HitData data) { }

    /// Whether a hit matters to him, whoever gave or took it.
    bool CheckHitCondition(HitData hitData, Controller controller) => false;

    void OnHitCondition(HitData hitData) { }
}
