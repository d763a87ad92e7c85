using Engine.Interface;

namespace Veyra.Play.Missions;

/// A live line of a mission.
interface IMissionLine
{
    Element Root { get; }

    /// First of all: what it is about.
    void SetEditorData(MissionUiPanelData data);

    /// Its value has changed.
    void UpdateNetData(MissionUiPanelData data);

    void Update(float deltaTime);

    void Clear();
}
