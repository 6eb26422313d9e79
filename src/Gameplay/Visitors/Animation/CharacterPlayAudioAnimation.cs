namespace Fernhallow;

/// <summary>
/// Plays the sounds of a neighbour's animations at the neighbour's position. The animated object itself is only a child of the neighbour
/// and may not move.
/// </summary>
public sealed class CharacterPlayAudioAnimation : PlayAudioAnimation
{
    private CharacterRequest? _characterRequest;

    public override Transform myParentTransform
    {
        get
        {
            _characterRequest ??= _targetTransform?.Owner.Get<CharacterRequest>() ?? Owner.GetAbove<CharacterRequest>();
            return _characterRequest?.Owner.Transform ?? base.myParentTransform;
        }
    }

    protected override void HandleOperation(string operation, Action<string> action) => Owner.Get<Figure>()?.On(operation, action);
}
