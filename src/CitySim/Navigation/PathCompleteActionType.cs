namespace CitySim.Navigation;

/// <summary>Behaviour of an agent that has arrived: it waits, continues freely, or leaves the decision to the listener.</summary>
public enum PathCompleteActionType { WaitForNew, ContinueRandom, Custom }
