using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// A sound of the content, by reference: its clip comes when it is asked for.
public sealed class MenuSoundRef : BaseSound
{
    public AssetReference? clipref;
    AssetHandle<AudioClip>? loading;

    /// None until it is loaded.
    public AudioClip? Clip => loading?.Result;

    public void Load()
    {
        if (clipref is { IsSet: true } && loading == null)
            loading = Assets.Load<AudioClip>(clipref);
    }

    public void Release()
    {
        loading?.Release();
        loading = null;
    }
}
