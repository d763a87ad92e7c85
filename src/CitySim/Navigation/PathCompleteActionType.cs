namespace CitySim.Navigation;

/// What somebody does who has come where he was sent: he waits there, he goes on as he likes, or it is left to whoever listens.
public enum PathCompleteActionType { WaitForNew, ContinueRandom, Custom }
