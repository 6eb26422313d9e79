namespace Fernhallow.Tests;

public sealed class FeedbackTests
{
    [Fact]
    public void A_number_is_only_set_in_sprite_parameters_if_it_has_a_name()
    {
        var shared = new SpriteParameters();
        new DovrinMatFloatController { material = shared, floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.4f);
        new DovrinMatFloatController { material = shared }.DovrinMatSetFloatValue(0.9f);
        new DovrinMatFloatController { floatName = SpriteParameters.Wave }.DovrinMatSetFloatValue(0.9f);
        Assert.Equal(0.4f, Assert.Single(shared).Value);
    }
}
