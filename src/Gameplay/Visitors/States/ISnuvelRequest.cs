namespace Fernhallow;

/// <summary>What a neighbour is doing: work, a rest, a wish or a pause. Each neighbour has exactly one request at a time.</summary>
public interface ISnuvelRequest
{
    Action? OnInitEvent { get; set; }
    Action? OnUpdateEvent { get; set; }
    Action? OnFinishEvent { get; set; }
    CharacterRequest CharacterRequest { get; set; }

    /// <summary>Called when the player taps the neighbour.</summary>
    void ClickCharacter();

    void InitRequest(CharacterRequest characterRequest, MainSceneController? sceneController);

    /// <summary>Called before the neighbour starts another request.</summary>
    void FinishRequest();
}

/// <summary>Base class of all requests. By default a tap does nothing.</summary>
public abstract class SnuvelRequest : ISnuvelRequest
{
    public Action? OnInitEvent { get; set; }
    public Action? OnUpdateEvent { get; set; }
    public Action? OnFinishEvent { get; set; }
    public CharacterRequest CharacterRequest { get; set; } = null!; // set in InitRequest

    /// <summary>Whether the player is fulfilling this wish at the moment.</summary>
    internal virtual bool IsBeingFulfilled => false;

    private protected ForestCharacter Record => CharacterRequest.ForestCharacter;

    private protected static RequestsManager Buildings => RequestsManager.Instance!;

    public virtual void ClickCharacter() { }

    public void InitRequest(CharacterRequest characterRequest, MainSceneController? sceneController)
    {
        CharacterRequest = characterRequest;
        Enter();
    }

    public virtual void FinishRequest() { }

    private protected abstract void Enter();
}
