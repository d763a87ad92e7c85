using Engine.Interface;

namespace Veyra.Play.Missions;

/// <summary>A line in the HUD that shows a value of a mission.</summary>
interface IMissionLine
{
    Element Root { get; }

    /// <summary>Sets the description and the first value.</summary>
    void SetEditorData(MissionUiPanelData data);

    /// <summary>Shows the new value after a change.</summary>
    void UpdateNetData(MissionUiPanelData data);

    void Update(float deltaTime);

    void Clear();
}
