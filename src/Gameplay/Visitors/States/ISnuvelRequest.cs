namespace Fernhallow;

/// <summary>What a neighbour is busy with. It holds exactly one, and enters the next one with <see cref="InitRequest"/>.</summary>
public interface ISnuvelRequest
{
    Action? OnInitEvent { get; set; }
    Action? OnUpdateEvent { get; set; }
    Action? OnFinishEvent { get; set; }
    CharacterRequest CharacterRequest { get; set; }

    /// <summary>The neighbour was tapped.</summary>
    void ClickCharacter();

    void InitRequest(CharacterRequest characterRequest, MainSceneController? sceneController);

    /// <summary>Something else takes its place.</summary>
    void FinishRequest();
}

/// <summary>What most of them have in common: a tap does nothing.</summary>
public abstract class SnuvelRequest : ISnuvelRequest
{
    public Action? OnInitEvent { get; set; }
    public Action? OnUpdateEvent { get; set; }
    public Action? OnFinishEvent { get; set; }
    public CharacterRequest CharacterRequest { get; set; } = null!; // set when it is entered

    /// <summary>The player is busy with its wish.</summary>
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
