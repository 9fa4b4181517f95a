using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Refers to a sound of the content, whose clip is loaded on demand.
public sealed class MenuSoundRef : BaseSound
{
    public AssetReference? clipref;
    AssetHandle<AudioClip>? loading;

    /// Null until it is loaded.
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
