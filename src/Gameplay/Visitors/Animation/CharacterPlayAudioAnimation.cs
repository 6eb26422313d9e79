namespace Fernhallow;

/// <summary>The same for a visitor: its steps and its work are heard from where it walks, though only a part of it is animated.</summary>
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
