/*
 * Keeps the data given at the start, and AliveData stays null if it is of another kind.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

/// A net entity with a body.
public abstract class Controller : NetEntity
{
    public AliveData? AliveData { get; private set; }

    protected override Task OnInit(BaseData data)
    {
        AliveData = data as AliveData;
        BaseData = data;
        return Task.CompletedTask;
    }
}
