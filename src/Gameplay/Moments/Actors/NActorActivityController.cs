namespace Fernhallow;

/// <summary>
/// An activity that is somebody: stories bring it to the stage, let it pose and speak, and change its looks. The looks change the sprites
/// below it, which are told by their names.
/// </summary>
public partial class NActorActivityController : NActivityController
{
    /// <summary>The state with which an actor comes; any other one takes it away.</summary>
    internal const string EnterState = "Move_In";

    private readonly Dictionary<BodyConfigMask, CharacterVisualConfigurationData> equipedConfigurations = [];
    private ActorRenderers? _renderers;

    /// <summary>Brings it on and off the stage; without one it just comes and goes.</summary>
    public Animator? characterAnimator { get; init; }

    /// <summary>Moves the whole actor; the one on its own object unless given.</summary>
    public Animator? transitionAnimator { get => field ?? Owner.Get<Animator>(); init; }

    /// <summary>Its body, for poses and moods.</summary>
    public Figure? Figure => Owner.GetBelow<Figure>(includeInactive: true).FirstOrDefault();

    /// <summary>Of the ribbon with its name.</summary>
    public Color characterNarrativeColor { get; init; } = Color.Hex("#FF7F4E");

    /// <summary>As whom it speaks.</summary>
    public ZeltCharacter? character { get; init; }

    public Vector2 OriginalScale { get; private set; }

    private ActorRenderers Renderers => _renderers ??= new ActorRenderers(Owner);

    public virtual void TriggerAnimation(string triggerName) => characterAnimator?.SetTrigger(triggerName);

    /// <param name="eventName">For whoever reads the log of a story.</param>
    public void DoFadeAnimation(string stateName, string eventName)
    {
        if (characterAnimator != null) characterAnimator.Play(stateName);
        else Owner.Active = stateName == EnterState;
    }

    /// <summary>Plays a clip, or puts on a mood; unknown ones change nothing.</summary>
    public void PlayState(string state)
    {
        if (Figure is not { } figure) characterAnimator?.Play(state);
        else if (Figure.Moods.Contains(state)) figure.Mood = state;
        else figure.Play(state);
    }

    /// <summary>Finds its sprites anew.</summary>
    public virtual void SetUpRenderers() => _renderers = new ActorRenderers(Owner);

    public SpriteRenderer? GetParentSpriteRenderer(string spriteName) => Renderers.Find(spriteName);

    /// <summary>Takes off what looks have added.</summary>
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
