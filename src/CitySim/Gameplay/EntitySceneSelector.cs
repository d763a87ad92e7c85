namespace CitySim.Gameplay;

/// Puts a button over each of many entities, to pick one of them. What a button is and how it is shown is for those who derive from it;
/// buttons are used again. Call Update in each frame.
public abstract class EntitySceneSelector<TButton>(EntityWorld world, Query entities) where TButton : class
{
    readonly Dictionary<Entity, TButton> buttons = [];
    readonly Stack<TButton> free = [];
    readonly List<Entity> gone = [];
    bool draws;

    public event Action<Entity>? OnEntitySelected;

    public Entity SelectedEntity { get; private set; }

    /// Off: there are no buttons.
    public bool Draw
    {
        get => draws;
        set
        {
            draws = value;
            if (!value)
                ClearAll();
        }
    }

    public IReadOnlyDictionary<Entity, TButton> Buttons => buttons;

    public void Update()
    {
        if (!draws)
            return;
        foreach (var rows in entities)
            foreach (var i in rows)
                if (IsAvailable(rows.Entities[i]))
                {
                    if (!buttons.TryGetValue(rows.Entities[i], out var button))
                        buttons[rows.Entities[i]] = button = free.TryPop(out var known) ? known : MakeButton();
                    Show(button, rows.Entities[i], rows.Read<LocalTransform>()[i].Position, rows.Entities[i] == SelectedEntity);
                }
        foreach (var entity in buttons.Keys)
            if (!world.Exists(entity) || !IsAvailable(entity))
                gone.Add(entity);
        foreach (var entity in gone)
            Release(entity);
        gone.Clear();
    }

    /// Its button was pressed.
    public void Click(Entity entity)
    {
        if (!buttons.ContainsKey(entity))
            return;
        SelectedEntity = entity;
        OnEntitySelected?.Invoke(entity);
    }

    public void ClearAll()
    {
        gone.AddRange(buttons.Keys);
        foreach (var entity in gone)
            Release(entity);
        gone.Clear();
        SelectedEntity = Entity.None;
    }

    protected virtual bool IsAvailable(Entity entity) => true;

    protected abstract TButton MakeButton();

    protected abstract void Show(TButton button, Entity entity, Vector3 place, bool isSelected);

    protected abstract void Hide(TButton button);

    void Release(Entity entity)
    {
        if (!buttons.Remove(entity, out var button))
            return;
        Hide(button);
        free.Push(button);
    }
}
