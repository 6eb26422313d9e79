namespace Fernhallow;

/// <summary>
/// Actor in a story. Dialogues bring the actor on and off the stage, and change the actor's pose, mood and looks. The looks change the
/// sprites below this object, which are found by their names.
/// </summary>
public partial class NActorActivityController : NActivityController
{
    /// <summary>Name of the animation with which an actor enters the stage. Any other animation removes the actor.</summary>
    internal const string EnterState = "Move_In";

    private readonly Dictionary<BodyConfigMask, CharacterVisualConfigurationData> equipedConfigurations = [];
    private ActorRenderers? _renderers;

    /// <summary>Plays the animations for entering and leaving the stage. If it is null, the actor appears and disappears at once.</summary>
    public Animator? characterAnimator { get; init; }

    /// <summary>Moves the whole actor. By default it is the animator on the actor's own object.</summary>
    public Animator? transitionAnimator { get => field ?? Owner.Get<Animator>(); init; }

    /// <summary>Body of the actor, for poses and moods. Null if the actor has none.</summary>
    public Figure? Figure => Owner.GetBelow<Figure>(includeInactive: true).FirstOrDefault();

    /// <summary>Colour of the ribbon with the actor's name.</summary>
    public Color characterNarrativeColor { get; init; } = Color.Hex("#FF7F4E");

    /// <summary>Speaker whose lines the actor says.</summary>
    public ZeltCharacter? character { get; init; }

    public Vector2 OriginalScale { get; private set; }

    private ActorRenderers Renderers => _renderers ??= new ActorRenderers(Owner);

    public virtual void TriggerAnimation(string triggerName) => characterAnimator?.SetTrigger(triggerName);

    /// <param name="eventName">Not used. It only describes the step in the data of the story.</param>
    public void DoFadeAnimation(string stateName, string eventName)
    {
        if (characterAnimator != null) characterAnimator.Play(stateName);
        else Owner.Active = stateName == EnterState;
    }

    /// <summary>Plays an animation, or sets a mood if the name is that of a mood. An unknown name changes nothing.</summary>
    public void PlayState(string state)
    {
        if (Figure is not { } figure) characterAnimator?.Play(state);
        else if (Figure.Moods.Contains(state)) figure.Mood = state;
        else figure.Play(state);
    }

    /// <summary>Searches for the actor's sprites again.</summary>
    public virtual void SetUpRenderers() => _renderers = new ActorRenderers(Owner);

    public SpriteRenderer? GetParentSpriteRenderer(string spriteName) => Renderers.Find(spriteName);

    /// <summary>Removes the sprites that looks have added.</summary>
    public void CleanRenderersChilds() => Renderers.Clean();

    public virtual void LoadConfigurationByName(string configName)
    {
        if (character != null) LoadVisualConfig(ActorConfigurationHelper.GetConfigurationForActor(character)?.GetDataByName(configName));
    }

    public CharacterVisualConfigurationData? GetConfigById(int id) =>
        character == null ? null : ActorConfigurationHelper.GetConfigurationForActor(character)?.GetDataById(id);

    public virtual void LoadVisualConfig(CharacterVisualConfigurationData? config)
    {
        if (config == null) return;
        EquipConfiguration(config);
        foreach (var chunk in config.configurationChunks) Apply(chunk, config.influence);
    }

    public virtual void EquipConfiguration(CharacterVisualConfigurationData configuration)
    {
        foreach (var layer in (BodyConfigMask[])[BodyConfigMask.Skin, BodyConfigMask.Cloth, BodyConfigMask.Hair, BodyConfigMask.HairColor])
        {
            if (configuration.influence.HasFlag(layer)) equipedConfigurations[layer] = configuration;
        }
    }

    public virtual CharacterVisualConfigurationData? GetEquipedConfigByLayer(BodyConfigMask influence) =>
        equipedConfigurations.GetValueOrDefault(influence);

    protected override void OnCreated()
    {
        base.OnCreated();
        OriginalScale = Owner.Transform.Scale;
        characterAnimator?.KeepsState = true;
    }
}
